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

    public override void Land(SceneObject carried)
    {
        if (Placed?.Get<CookieCutter>() is { } cutter)
        {
            cutter.GiveUpPlace(Owner.Parent!);
            MoveTo(carried.Transform.Position);
            cutter.ComeFrom(carried);
        }
        else
            base.Land(carried);
    }

    /// <summary>It changes places with the one on the dough that the child has chosen.</summary>
    void MoveTo(Vector3 drop)
    {
        if (Transform.Parent is not { } dough)
            return;
        var chosen = FreePlaces.Choose(dough.GetAllInChildren<CookieRecipeItemAnchor>(), drop, place =>
            place == this || place.IsAvailable ? place.Transform.Position : null
        )!;
        float way = chosen.Transform.LocalPosition.X - Transform.LocalPosition.X;
        MoveAside(way);
        chosen.MoveAside(-way);
    }

    void MoveAside(float way)
    {
        var aside = new Vector3(way, 0);
        Transform.LocalPosition += aside;
        Get<BoxShape>()?.Center -= aside; // the whole dough, as before
        if (Get<AssembleController>() is not { } press)
            return;
        press.m_TopLayerSeparatedAnchor?.Transform.LocalPosition += aside;
        press.m_TopLayerAssembledAnchor?.Transform.LocalPosition += aside;
    }

    /// <summary>A cutter comes by itself.</summary>
    protected override void Bring(SceneObject item) { }

    /// <summary>A cutter that the child does not want after all slides out again.</summary>
    protected override void TakeAway(object item)
    {
        var cutter = (item as SceneObject)?.Get<CookieCutter>();
        cutter?.GiveWay();
        if (item is SceneObject thing && cutter is not { HasCut: true })
        {
            thing.MoveUnder(Transform.Parent?.Owner); // the next one may take another place
            Tweens
                .MoveLocallyX(thing.Transform, ScreenEdges.BeyondRight, 0)
                .BySpeed(Cookie.CookieCutterSpeed)
                .With(thing)
                .Done(() => Destroy(thing));
        }
        else
            base.TakeAway(item);
    }
}
