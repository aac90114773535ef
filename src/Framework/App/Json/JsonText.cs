using System.Text;

namespace Corvel.Json;

/// <summary>JSON while it is written: on one line, or as `CorvelJson.JSONFormat` would lay it out.</summary>
sealed class JsonText(bool isReadable)
{
    int _level;

    public StringBuilder Builder { get; } = new(CorvelJson.BuilderCapacity);

    public void Open(char bracket)
    {
        Builder.Append(bracket);
        _level++;
        BeginLine();
    }

    public void Close(char bracket)
    {
        _level--;
        BeginLine();
        Builder.Append(bracket);
    }

    public void Next()
    {
        Builder.Append(isReadable ? "," : ", ");
        BeginLine();
    }

    public void Colon() => Builder.Append(isReadable ? ": " : ":");

    void BeginLine()
    {
        if (isReadable)
            Builder.Append(Environment.NewLine).Append(' ', _level * CorvelJson.Indent);
    }

    public override string ToString() => Builder.ToString();
}
