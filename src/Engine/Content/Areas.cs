/*
 * Pairs file endings with the type they become and the method that loads them; lookups by key in
 * Assets go through such pairs.
 */
namespace Corvel.Engine;

/// <summary>Tells the asset loader what each file ending becomes.</summary>
static class Areas
{
    public static void Register()
    {
        Texture.RegisterKinds();
        Assets.Register<TargetTexture>(".target.xml", TargetTexture.FromFile);
        Assets.Register<Material>(".material.xml", Material.FromFile);
        Assets.Register<SoundClip>(".ogg", SoundClip.FromFile);
        // Both sound endings give the same type but need different loaders; Locations lists that
        // type once per key.
        Assets.Register<SoundClip>(".wav", SoundClip.FromWav);
        Assets.Register<FilmClip>(".film", FilmClip.FromFile);
        Assets.Register<Font>(".ttf", Font.FromFile);
        Assets.Register<Font>(".otf", Font.FromFile);
        Assets.Register<Clip>(".clip.xml", Clip.FromFile);
        Assets.Register<StateGraph>(".states.xml", StateGraph.FromFile);
    }
}
