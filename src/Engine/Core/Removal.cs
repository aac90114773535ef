namespace Corvel.Engine;

/// <summary>Keeps what was marked for destruction until its step of the frame.</summary>
static class Removal
{
    static readonly List<EngineObject> marked = [];

    static Removal() => Statics.OnReset(marked.Clear);

    public static void Add(EngineObject x) => marked.Add(x);

    public static void Run()
    {
        for (int i = 0; i < marked.Count; i++) // callbacks mark further ones
            EngineObject.DestroyNow(marked[i]);
        marked.Clear();
    }
}
