using System.Collections;

namespace Corvel.Configurations.Json;

public class TitledList
{
    public static class Keys
    {
        public const string Name = "Name";
        public const string Entries = "Entries";
    }

    public TitledList(string? name, ArrayList? entries)
    {
        Name = name ?? "";
        Entries = entries ?? [];
    }

    public TitledList(Hashtable table)
    {
        Name = table[Keys.Name] as string ?? "";
        Entries = table[Keys.Entries] as ArrayList;
    }

    public string Name { get; }
    public ArrayList? Entries { get; }
}
