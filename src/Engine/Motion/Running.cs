namespace Corvel.Engine;

/// <summary>Who takes part in a step of the frame. Members may come and go while it is walked: nobody is skipped.</summary>
sealed class Running<T>
    where T : class
{
    readonly List<T> members = [];
    int next;

    public void Clear() => members.Clear();

    public void Add(T member) => members.Add(member);

    public void Remove(T member)
    {
        int at = members.IndexOf(member);
        if (at < 0)
            return;
        members.RemoveAt(at);
        if (at < next)
            next--;
    }

    public void Begin() => next = 0;

    public T? Next() => next < members.Count ? members[next++] : null;
}
