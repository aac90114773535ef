/*
 * Accepts -1 and 0 beside the HTTP codes 200 and 206; another code, such as 404, counts as
 * refused.
 */
namespace Corvel.Downloads.Requests;

/// <summary>Response codes that are no refusal.</summary>
static class ResponseCodes
{
    public const long None = -1;
    public const long Cached = 0;
    public const long PartialContent = 206;
    public const long HttpOk = 200;

    public static bool IsAccepted(long code) => code is None or Cached or PartialContent or HttpOk;
}
