using Corvel.QZB.Desserts.Cookie;

namespace Corvel;

/// <summary>Has the colour that the child gave it, and what was mixed in shows.</summary>
public class CookieLumpOfDough : LumpOfDough
{
    public SceneObject? CookieCutterAssemblable1;
    public SceneObject? CookieCutterAssemblable2;
    public SceneObject? CookieCutterAssemblable3;

    protected override string HeightClippingShaderName => "Corvel Studios/Cookie Dough Clip Height UnlitBlendColor";

    /// <summary>What the cookies are cut from.</summary>
    public Renderer? Rolled => _flatteningStages is [.., { } flattest] ? flattest.MeshRenderer : null;

    public void SetDoughVisual(Color color, string mixinType)
    {
        foreach (var stage in _flatteningStages)
        {
            stage.Color = color;
            CookieVisual.ShowMixIns(stage.MeshRenderer?.OwnMaterial, mixinType);
        }
    }
}
