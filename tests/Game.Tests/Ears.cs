using Corvel.Patterns.Observer;

namespace Corvel;

/// <summary>Remembers what it is told, wherever it is registered.</summary>
sealed class Ears : Observer
{
    public readonly List<object?> Heard = [];

    public override void OnNotify(ISubject subject, object? args) => Heard.Add(args);
}
