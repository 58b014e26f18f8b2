#pragma once
#include "packages/CommunicationServices/Http/HttpResponse.h"

// One logged exchange as testers may see and copy it: every text is valid UTF-8 and has its secrets masked, and what
// a player has typed about himself is left out.  The texts are made when they are asked for.
class HttpTrafficMonitorItem {
public:
    HttpTrafficMonitorItem(int index, std::shared_ptr<const HttpReport> trafficData)
        : index(index),
          trafficData(std::move(trafficData)) {}

    int Index() const { return index; }  // the first exchange of the game is 1
    std::string Url() const;
    const std::string& RequestMethod() const { return trafficData->Request.Method; }
    int ResponseCode() const { return trafficData->Response.ResultCode; }  // 0 when no answer came
    unsigned ElapsedTime() const { return trafficData->Response.RoundTripTimeMilliseconds; }
    std::size_t RequestBytes() const { return trafficData->Request.Body.size(); }
    std::size_t ResponseBytes() const { return trafficData->Response.Body.size(); }

    std::string GetFormattedRawRequestData() const;
    std::string GetFormattedRawResponseData() const;
    std::string GetRequestHeadersAsString() const;
    std::string GetResponseHeadersAsString() const;
    std::string GetJsonRequestBody() const;  // indented; a body that is no JSON is given as it is
    std::string GetJsonResponseBody() const;

private:
    int index;
    std::shared_ptr<const HttpReport> trafficData;
};
