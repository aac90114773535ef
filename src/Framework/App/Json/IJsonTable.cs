using System.Collections;

namespace Corvel.Json;

/// <summary>Becomes a table only while it is written: thousands of them at once would be a burden.</summary>
public interface IJsonTable
{
    Hashtable ToHashtable();
}
