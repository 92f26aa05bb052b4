/*
 * Builds GET and POST requests that all pass through WithHeaders, which asks for gzip, and turns
 * the bytes of a reply into text with GetResponse.
 */
using System.IO.Compression;
using System.Text;

namespace Ostrel.Frame.Net;

/// <summary>Makes the requests that every transfer with the game server uses, and reads their bodies.</summary>
public static class WwwRequests
{
    public static HttpRequestMessage CreateServerGetRequest(string url) => WithHeaders(new HttpRequestMessage(HttpMethod.Get, url));

    public static HttpRequestMessage CreateServerPostRequest(string url, IEnumerable<KeyValuePair<string, string>> form) =>
        WithHeaders(new HttpRequestMessage(HttpMethod.Post, url) { Content = new FormUrlEncodedContent(form) });

    public static HttpRequestMessage CreateServerPostRequest(string url, string json) =>
        WithHeaders(new HttpRequestMessage(HttpMethod.Post, url) { Content = new StringContent(json, Encoding.UTF8, "application/json") });

    /// <summary>The body as text, unpacked when it is gzip.</summary>
    public static string GetResponse(byte[] body)
    {
        // Goes by the first bytes and not by a header, so a body that was unpacked earlier also
        // works. Text is not mistaken for gzip: 0x8B cannot follow 0x1F in valid UTF-8. A body
        // under three bytes is read as text, an empty one as an empty string.
        if (body is not [0x1F, 0x8B, _, ..]) return Encoding.UTF8.GetString(body);
        using var unpacked = new GZipStream(new MemoryStream(body), CompressionMode.Decompress);
        return new StreamReader(unpacked, Encoding.UTF8).ReadToEnd();
    }

    private static HttpRequestMessage WithHeaders(HttpRequestMessage request)
    {
        request.Headers.AcceptEncoding.ParseAdd("gzip");
        request.Headers.UserAgent.ParseAdd("gzip");
        return request;
    }
}
