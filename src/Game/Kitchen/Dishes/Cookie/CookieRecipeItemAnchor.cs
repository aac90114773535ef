namespace Corvel.QZB.Desserts.Cookie;

/// <summary>The place of a cutter over the dough.</summary>
public class CookieRecipeItemAnchor : RecipeItemAnchor
{
    [Authored]
    Cookie? _cookie;

    public override void SetItem(string itemId, object item)
    {
        base.SetItem(itemId, item);
        _cookie.Live?.RegisterCookieCutter(item);
    }

    public override void Land(SceneObject carried, Action? landed = null)
    {
        if (Placed?.Get<CookieCutter>() is { } cutter)
            cutter.ComeFrom(carried, landed);
        else
            base.Land(carried, landed);
    }

    public override bool TryAwait(Action landed) => Placed?.Get<CookieCutter>()?.TryAwait(landed) == true;

    /// <summary>A cutter comes by itself.</summary>
    protected override void Bring(SceneObject item) { }

    /// <summary>A cutter that the child does not want after all slides out again.</summary>
    protected override void TakeAway(object item)
    {
        if (item is SceneObject cutter && cutter.Get<CookieCutter>() is not { HasCut: true })
            Tweens
                .MoveLocallyX(cutter.Transform, ScreenEdges.BeyondRight, 0)
                .BySpeed(Cookie.CookieCutterSpeed)
                .With(cutter)
                .Done(() => Destroy(cutter));
        else
            base.TakeAway(item);
    }
}
