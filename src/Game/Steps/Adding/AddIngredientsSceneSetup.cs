namespace Corvel.QZB;

public class AddIngredientsSceneSetup : SceneSetup
{
    const float BackOfCounter = 4; // whatever stands higher would float before the wall

    public Transform? m_BowlAnchor;
    public bool m_SlideBowlInOut = true;
    public List<Transform> m_IngredientAnchors = [];

    public List<Transform> IngredientAnchors => m_IngredientAnchors;

    /// <summary>Low things stand no farther back than tall ones.</summary>
    public Vector3 OnCounter(Vector3 place, RecipeItem thing) =>
        thing.m_Shadow is { m_ShadowOffSet.Y: var foot } ? place.WithY(MathF.Min(place.Y, BackOfCounter - foot)) : place;
}
