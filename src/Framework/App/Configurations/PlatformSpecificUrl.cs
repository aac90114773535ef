using System.Collections;

namespace Corvel.Configurations.Json;

public class PlatformSpecificUrl : UrlMap
{
    public PlatformSpecificUrl() { }

    public PlatformSpecificUrl(Hashtable table)
        : base(table) { }

    public override string GetKey() => "GOOGLEPLAY";
}
