/*
 * Turns the credits array of a JSON document into one plain text. LoadFromJsonFile checks the
 * array, CreditsNode.Read builds a tree from each table, and Write flattens the trees depth first
 * into Content.
 */
using System.Collections;
using System.Text;
using Corvel.Configurations.Filtering;
using Corvel.Json;

namespace Corvel.Settings.Configurations;

/// <summary>Who made the game: groups of names, one below the other.</summary>
public sealed class CreditsConfiguration : FilterableConfiguration
{
    public sealed record CreditsNode(string Name, CreditsNode[] Children, string[] Entries)
    {
        /// <summary>
        /// Missing or mistyped fields become an empty name or array, and children that are not
        /// tables are dropped.
        /// </summary>
        public static CreditsNode Read(Hashtable table) =>
            new(
                table[nameof(Name)] as string ?? "",
                [.. (table[nameof(Children)] as ArrayList ?? []).OfType<Hashtable>().Select(Read)],
                [.. (table[nameof(Entries)] as ArrayList ?? []).OfType<string>()]
            );
    }

    public override string Key => "Credits";
    public string Content { get; private set; } = "";

    protected override void LoadFromJsonFile(JsonFile? document)
    {
        // One top-level node that is not a table rejects the whole document, and the previous
        // Content stays.
        if (document == null || document.Values[Key] is not ArrayList nodes || nodes.Cast<object?>().Any(node => node is not Hashtable))
            return;
        var text = new StringBuilder();
        foreach (var node in nodes.Cast<Hashtable>())
            Write(text, CreditsNode.Read(node));
        Content = text.ToString();
    }

    /// <summary>
    /// A node "Art" with entries "X" and "Y" gives three lines and a blank one; if it has children,
    /// another blank line follows the name.
    /// </summary>
    static void Write(StringBuilder text, CreditsNode node)
    {
        if (node.Name.Length > 0)
        {
            text.AppendLine(node.Name);
            if (node.Children.Length > 0)
                text.AppendLine();
        }
        foreach (string entry in node.Entries)
            text.AppendLine(entry);
        foreach (var child in node.Children)
            Write(text, child);
        text.AppendLine();
    }
}
