/*
 * Translates the enum of answer headers into the names used in HTTP. The constants hold the
 * spelling and the table is built from them, so a name is changed in one place.
 */
namespace Corvel.Downloads;

public static class RequestHeaderHelper
{
    public static class Keys
    {
        public const string AcceptRanges = "Accept-Ranges";
        public const string CacheControl = "Cache-Control";
        public const string Connection = "Connection";
        public const string ContentLength = "Content-Length";
        public const string ContentType = "Content-Type";
        public const string Date = "Date";
        public const string ETag = "ETag";
        public const string LastModified = "Last-Modified";
        public const string Server = "Server";
        public const string Via = "Via";
        public const string XAmzCfId = "X-Amz-Cf-Id";
        public const string XCache = "X-Cache";
    }

    /// <summary>
    /// A new enum member needs a row here as well as a constant: the compiler does not notice a
    /// missing row.
    /// </summary>
    static readonly Dictionary<RequestHeader, string> s_names = new()
    {
        [RequestHeader.AcceptRanges] = Keys.AcceptRanges,
        [RequestHeader.CacheControl] = Keys.CacheControl,
        [RequestHeader.Connection] = Keys.Connection,
        [RequestHeader.ContentLength] = Keys.ContentLength,
        [RequestHeader.ContentType] = Keys.ContentType,
        [RequestHeader.Date] = Keys.Date,
        [RequestHeader.ETag] = Keys.ETag,
        [RequestHeader.LastModified] = Keys.LastModified,
        [RequestHeader.Server] = Keys.Server,
        [RequestHeader.Via] = Keys.Via,
        [RequestHeader.XAmzCfId] = Keys.XAmzCfId,
        [RequestHeader.XCache] = Keys.XCache,
    };

    /// <summary>
    /// ContentLength gives "Content-Length"; a value without a row gives an empty name instead of
    /// an exception.
    /// </summary>
    public static string EnumToString(RequestHeader header) => s_names.GetValueOrDefault(header, "");
}
