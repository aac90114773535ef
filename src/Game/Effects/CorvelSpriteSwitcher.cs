/*
 * Puts a named sprite on the target and can bring back the one it had before.
 */
namespace Corvel.QZB.Utilities;

/// <summary>The other look of a drawing.</summary>
public class CorvelSpriteSwitcher : Component
{
    [Authored]
    CorvelSprite? _targetSprite;

    [Authored]
    string _spriteName = "";

    string? _before;

    [Callable]
    public void SwitchSprite()
    {
        if (_targetSprite == null)
            return;
        // Only the first switch stores it, so a repeated call does not take the replacement for
        // the former sprite. Null means that nothing is stored.
        _before ??= _targetSprite.CurrentSprite ?? "";
        _targetSprite.SwitchSprite(_spriteName);
    }

    public void SwitchBack()
    {
        if (_targetSprite != null && _before is not null)
            _targetSprite.SwitchSprite(_before);
        _before = null;
    }
}
