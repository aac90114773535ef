namespace Corvel.QZB;

/// <summary>Arranges things in a box: the tallest at the back, each lower one before it, narrow ones left and right in turn.</summary>
public class IngredientPositioner : RecipeItem
{
    public const float INGREDIENTS_DEPTH = 4;

    public BoxShape? m_BoxCollider;
    public Transform? m_IngredientPositionerTop;
    public Transform? m_IngredientOpenAnchor;
    protected readonly Dictionary<int, Vector3> m_Grid = [];
    protected readonly List<SceneObject> m_Ingredients = [];

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Grid.Clear();
        m_Ingredients.Clear();
        m_BoxCollider = null;
        m_IngredientPositionerTop = null;
        m_IngredientOpenAnchor = null;
    }

    public virtual void AddIngredient(SceneObject ingredient) => m_Ingredients.Add(ingredient);

    public virtual void ForceUpdatePosition()
    {
        m_Grid.Clear();
        GridCreation();
        PositioningItemsBySize();
    }

    public virtual void DestroyAllItems()
    {
        foreach (var ingredient in m_Ingredients)
            Destroy(ingredient);
        m_Ingredients.Clear();
    }

    /// <summary>One line for each thing, from the top of the box down.</summary>
    protected virtual void GridCreation()
    {
        if (m_BoxCollider == null || m_IngredientPositionerTop == null)
            return;
        float top = m_IngredientPositionerTop.Position.Y;
        float height = top - m_BoxCollider.Bounds.Min.Y;
        m_BoxCollider.Size = m_BoxCollider.Size.WithY(height);
        if (m_IngredientOpenAnchor != null)
            m_IngredientOpenAnchor.Position = m_IngredientOpenAnchor.Position.WithY(top - height / 2);
        Transform.Position = Transform.Position.WithY(top - height / 2);
        float half = m_BoxCollider.Bounds.Extents.Y;
        int count = m_Ingredients.Count;
        for (int i = 0; i < count; i++)
            m_Grid.Add(i, new Vector3(0, half - (count == 1 ? height / 2 : height / count * (i + 1)), -INGREDIENTS_DEPTH * i));
    }

    protected virtual void PositioningItemsBySize()
    {
        if (m_BoxCollider == null || m_Ingredients.Count < 2)
            return;
        float room = m_BoxCollider.Bounds.Extents.X;
        bool isLeftNext = true;
        var shapes = m_Ingredients.Select(i => i.Get<BoxShape>()!).OrderByDescending(s => s.Bounds.Size.Y).ToArray();
        for (int i = 0; i < shapes.Length; i++)
        {
            if (!m_Grid.TryGetValue(i, out var line))
                continue;
            var half = shapes[i].Bounds.Extents;
            float x = half.X - room;
            if (half.X < room)
            {
                if (half.X * 2 >= room)
                    x = Random.Range(half.X - room, room - half.X);
                else
                    x = isLeftNext ? Random.Range(half.X - room, -half.X) : Random.Range(half.X, room - half.X);
                isLeftNext = x > 0;
            }
            shapes[i].Transform.LocalPosition = new Vector3(x, line.Y + half.Y, line.Z) - shapes[i].Center.WithZ(0);
        }
    }
}
