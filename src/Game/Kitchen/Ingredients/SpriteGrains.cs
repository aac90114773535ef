namespace Corvel.QZB;

/// <summary>Grains that look like the sprite on the same object, which itself is not shown.</summary>
[Needs(typeof(CorvelSprite)), Needs(typeof(Particles))]
public class SpriteGrains : Component
{
    /// <summary>Before the first picture: whoever sizes the shower sizes the sprite too.</summary>
    protected override void OnWake() => Get<CorvelSprite>()?.MeshRenderer?.Enabled = false;

    protected override void OnStart()
    {
        if (Get<CorvelSprite>() is not { } sprite || Get<Particles>() is not { } grains)
            return;
        (grains.Picture, grains.SharedMaterial) = (sprite.SpriteMesh, sprite.MeshRenderer?.SharedMaterial);
        sprite.MeshRenderer?.Enabled = false;
    }
}
