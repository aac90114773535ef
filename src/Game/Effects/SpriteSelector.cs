namespace Corvel.QZB;

/// <summary>A copy shows the sprite that its template is named after.</summary>
public class SpriteSelector : Component
{
    const string CopyMark = "(Clone)";

    protected override void OnStart()
    {
        if (Owner.Name.Length > CopyMark.Length && GetInChildren<CorvelSprite>() is { } sprite)
            sprite.SwitchSprite(Owner.Name[..^CopyMark.Length]);
    }
}
