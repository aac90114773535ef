namespace Corvel.Types;

/// <summary>A list that mirrors itself into its stored form.</summary>
[Authored]
public class SerializableList<TElement> : List<TElement>, IBeforeWrite, IAfterRead
{
    [Authored]
    readonly List<TElement> _elements = [];

    public void BeforeWrite()
    {
        _elements.Clear();
        _elements.AddRange(this);
    }

    public void AfterRead()
    {
        Clear();
        AddRange(_elements);
    }
}
