using System.Globalization;
using System.Text;

namespace Corvel.Engine;

/// <summary>An option of the program is wrong; the message says which.</summary>
public sealed class OptionException(string message) : Exception(message);

/// <summary>The program's start options: "--name value" or "--name=value". Every area adds its own.</summary>
public sealed class StartOptions
{
    sealed record Option(string Name, string Value, string Help, Action<string> Take);

    readonly List<Option> all = [];

    /// <summary>Adds an option. Without a name for its value it is a switch.</summary>
    public void Add(string name, string value, string help, Action<string> take) => all.Add(new Option("--" + name, value, help, take));

    public void Read(IReadOnlyList<string> words)
    {
        for (int i = 0; i < words.Count; i++)
        {
            int equals = words[i].IndexOf('=');
            string name = equals < 0 ? words[i] : words[i][..equals];
            var option = all.Find(o => o.Name == name) ?? throw new OptionException($"There is no option '{name}'. Try --help.");
            string value = "";
            if (equals >= 0)
                value = words[i][(equals + 1)..];
            else if (option.Value.Length > 0)
                value = ++i < words.Count ? words[i] : throw new OptionException($"{name} needs a value: {option.Value}.");
            try
            {
                option.Take(value);
            }
            catch (FormatException)
            {
                throw new OptionException($"{name} {value}: that is no {option.Value}.");
            }
        }
    }

    public static float Number(string value) =>
        float.Parse(value, NumberStyles.Float, CultureInfo.InvariantCulture) is >= 0 and var n && float.IsFinite(n)
            ? n
            : throw new FormatException();

    public static int Whole(string value) => int.Parse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);

    public string Help
    {
        get
        {
            var text = new StringBuilder();
            foreach (var o in all)
                text.AppendLine($"  {$"{o.Name} {o.Value}", -24} {o.Help}");
            return text.ToString();
        }
    }
}
