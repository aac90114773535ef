namespace Corvel.Downloads;

/// <summary>Headers of an answer that can be asked for.</summary>
public enum RequestHeader
{
    AcceptRanges,
    CacheControl,
    Connection,
    ContentLength,
    ContentType,
    Date,
    ETag,
    LastModified,
    Server,
    Via,
    XAmzCfId,
    XCache,
}
