namespace Corvel.QZB;

/// <summary>Between its plate and the close-up.</summary>
static class CupcakeZoom
{
    public static readonly Vector3 Offset = new(20, -15);
    const float Near = 0.66f;
    const float Far = 0.6f;
    const float Aside = 0.25f;

    /// <summary>Other dishes are near enough.</summary>
    public static SceneObject? Target =>
        RecipeManager.Instance.LastRecipeName == GameConstants.CUPCAKE_RECIPE_NAME
            ? RecipeManager.Instance.GetRecipeItem(GameConstants.CUPCAKE_RECIPE_NAME)?.Owner.Child(GameConstants.CUPCAKE_RECIPE_NAME)
            : null;

    static void Scale(SceneObject cake, float to, Action? done = null)
    {
        var growing = Tweens
            .Scale(cake.Transform, new Vector3(to, to, 1), GameConstants.CUPCAKE_TIME_TO_ZOOM)
            .Ease(Ease.InOutQuad)
            .With(cake);
        if (done is not null)
            growing.Done(done);
    }

    static Tween Move(SceneObject cake, Vector3 by, float seconds) =>
        Tweens.Move(cake.Transform, cake.Transform.Position + by, seconds).Ease(Ease.InOutQuad).With(cake);

    public static void In(SceneObject cake, Action? done)
    {
        var moving = Move(cake, Offset, GameConstants.CUPCAKE_TIME_TO_ZOOM);
        if (done is not null)
            moving.Done(done);
        Scale(cake, Near);
    }

    public static void Reposition(SceneObject cake, Action? done)
    {
        var moving = Move(cake, new Vector3(-Offset.X, 0), Aside);
        if (done is not null)
            moving.Done(done);
    }

    public static void Out(SceneObject cake, Action? done)
    {
        Move(cake, new Vector3(0, -Offset.Y), Aside);
        Scale(cake, Far, done);
    }

    public static void Restore(SceneObject cake, Vector3 home)
    {
        Tweens.Kill(cake);
        (cake.Transform.LocalPosition, cake.Transform.LocalScale) = (home, new Vector3(Far, Far, 1));
    }
}
