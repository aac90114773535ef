/*
 * Takes one value of a target from start to end: `ReadStart` fetches the start if there is a
 * reader, `Move` writes the mix for a time and `MoveBack` writes the start again. `ShowEnd` and
 * `TakeBackEnd` form a pair that puts the end there early and undoes it. Exceptions from reading
 * or writing go to `Fail` instead of reaching the caller.
 */
namespace Corvel.Engine;

/// <summary>Takes a value of its target from where it stands to an end.</summary>
class ValueTween<TTarget, TValue>(
    TTarget target,
    Func<TTarget, TValue>? read,
    Action<TTarget, TValue> write,
    Mixing<TValue> mixing,
    TValue start,
    TValue end
) : Tween
{
    private protected TValue From = start;
    TValue before = start;
    bool showsEnd;

    private protected override float Distance => mixing.Distance(From, end);

    private protected virtual TValue At(float time) => time >= 1 ? end : mixing.Between(From, end, Shape.At(time));

    private protected override void ReadStart()
    {
        if (read is null)
            return;
        try
        {
            From = read(target);
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    private protected override void Move(float time) => Set(At(time));

    private protected override void MoveBack() => Set(From);

    void Set(TValue value)
    {
        try
        {
            write(target, value);
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    internal override void ShowEnd()
    {
        ReadStart();
        // Kept apart from `From`, which a later `ReadStart` may overwrite with the end that is
        // showing by then.
        before = From;
        showsEnd = true;
        Set(At(1));
    }

    internal override void TakeBackEnd()
    {
        // Without a `ShowEnd` before it nothing is written, and a second call does nothing either.
        if (showsEnd)
            Set(before);
        showsEnd = false;
    }
}
