/*
 * Keeps a parameter's name together with its hash, so it can stand in for the int that animators
 * take. The hash is worked out again around writing and reading, since only the name is marked
 * Authored.
 */
namespace Corvel.Animations;

[Authored]
public sealed class AnimatorParameter : IBeforeWrite, IAfterRead
{
    [Authored]
    string _name = "";

    int _hash;

    public AnimatorParameter() { }

    public AnimatorParameter(string name) => Name = name ?? throw new ArgumentNullException(nameof(name));

    public string Name
    {
        get => _name;
        set
        {
            _name = value;
            _hash = StateGraph.HashOf(value);
        }
    }

    public static implicit operator int(AnimatorParameter parameter) => parameter._hash;

    public void BeforeWrite() => _hash = StateGraph.HashOf(_name);

    public void AfterRead() => _hash = StateGraph.HashOf(_name);
}
