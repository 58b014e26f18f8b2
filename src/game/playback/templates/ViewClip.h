#pragma once
// Clips of entity views: how a view moves in place.  Their lengths decide when falls begin, so they are read the same
// way without a window.
#include "base/Name.h"
#include "engine/Animator.h"

// Where a view or one of its pictures stands, beside the place that it has on the board.  Cells and degrees.
struct ViewPose {
    float x = 0, y = 0, scale = 1, scaleX = 1, scaleY = 1, rotation = 0, alpha = 1;
    float shine = 0;               // how much of its own light is added
    float across = 1, up = 1;      // how much of a picture is there, from the left and from below
    float fold = 0;                // how far a door has opened
    float apartX = 0, apartY = 0;  // how far its halves have come apart, cut from top to bottom or across
    float sortOrder = 0;           // rounded to the draw order; 1 is above all other cells

    Transform ToTransform() const { return Transform::Of({x, y}, rotation, {scale * scaleX, scale * scaleY}); }
};

struct ViewClip {
    struct Track {
        float ViewPose::* value;
        Curve curve;
    };
    // "x": "0 0, 0.1 0.2" and so on, for each value of a pose.
    struct Tracks {
        std::vector<Track> all;
        void Apply(ViewPose& pose, float time) const {
            for (const Track& track : all) pose.*track.value = track.curve.At(time, pose.*track.value);
        }
    };

    std::string name;
    float length = 0;  // when not given, until its last key
    bool loops = false;
    Tracks whole;
    std::map<std::string, Tracks> parts;  // of single pictures, by their names
    // By time, several with blanks between them: effects of the table, and what AnimationEvents.h lists.
    std::vector<std::pair<float, std::string>> effects;

    static ViewClip FromJson(const std::string& name, const Json& json);  // throws DataError
};

// How records of the view table name a clip.
struct ClipRef {
    const ViewClip* clip = nullptr;

    operator const ViewClip*() const { return clip; }
    float Length() const { return clip ? clip->length : 0; }
    std::string ToText() const { return clip ? clip->name : ""; }
    static ClipRef FromText(const std::string& text);  // of the table that is being read
};
