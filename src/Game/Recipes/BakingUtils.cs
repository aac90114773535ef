using System.Globalization;

namespace Corvel.QZB;

/// <summary>Something whose share in the mixture grows while it is stirred in.</summary>
public interface IMixedIngredient
{
    float MixedRatio { get; }
}

/// <summary>The arithmetic of the kitchen.</summary>
public static class BakingUtils
{
    public enum eColorChannel
    {
        NONE,
        RED,
        GREEN,
        BLUE,
    }

    public const float COLOR_CHANNEL_REDUCTION_RATIO = 0.8f;
    public const float COLOR_CHANNEL_AUGMENTATION_RATIO = 1.2f;
    public const float MIN_COLOR_CHANNEL_DIFFERENCE = 0.1f;
    const float MillilitresPerCup = 250;
    const float MillilitresPerTeaspoon = 24.93f;
    const float TooBright = 0.7f;

    public static float ConvertToMillimiters(RecipeIngredient ingredient) =>
        ConvertToMillimiters(ingredient.IngredientType, ingredient.Quantity, ingredient.QuantityUnit);

    public static float ConvertToMillimiters(string ingredientType, float quantity, BakingEnums.eIngredientUnit unit) =>
        unit switch
        {
            BakingEnums.eIngredientUnit.CUP => quantity * MillilitresPerCup,
            BakingEnums.eIngredientUnit.TEASPOON => quantity * MillilitresPerTeaspoon,
            BakingEnums.eIngredientUnit.UNIT => quantity * RecipeManager.GetIngredientUnitToMillimeter(ingredientType),
            BakingEnums.eIngredientUnit.DROP or BakingEnums.eIngredientUnit.ML => quantity,
            _ => 0,
        };

    public static float GetQuantity(IReadOnlyDictionary<string, RecipeIngredient> ingredients, BakingEnums.eIngredientCategory category)
    {
        float sum = 0;
        foreach (var (type, ingredient) in ingredients as Dictionary<string, RecipeIngredient> ?? new(ingredients))
            if (
                !ingredient.ExcludedFromMaxQuantity
                && RecipeManager.Ingredients.TryGetValue(type, out var known)
                && known.IngredientCategory == category
            )
                sum += ConvertToMillimiters(ingredient);
        return sum;
    }

    public static float GetQuantity(
        IReadOnlyDictionary<string, float> quantities,
        BakingEnums.eIngredientCategory category,
        bool specialIngredientAsFull = false
    )
    {
        float sum = 0;
        foreach (var (type, quantity) in Table(quantities))
            if (RecipeManager.Ingredients[type].IngredientCategory == category)
                sum += quantity;
        return sum;
    }

    /// <summary>Bowls ask in every frame of stirring, and a table is walked without garbage only as what it is.</summary>
    static OrderedDictionary<string, float> Table(IReadOnlyDictionary<string, float> quantities) =>
        quantities as OrderedDictionary<string, float> ?? new(quantities);

    static bool Counts(string type, IReadOnlyDictionary<string, IReadOnlyList<IMixedIngredient>>? special, out float share)
    {
        share = 1;
        if (special is null || !special.TryGetValue(type, out var pieces) || pieces.Count == 0)
            return true;
        share = pieces[0].MixedRatio;
        return share > 0;
    }

    /// <summary>The colour of a mixture: each thing counts by its part of what is in so far.</summary>
    public static Color GetAverageTint(
        IReadOnlyDictionary<string, float> ingredients,
        IReadOnlyDictionary<string, IReadOnlyList<IMixedIngredient>>? specialIngredients = null
    )
    {
        var color = Color.White;
        float sum = 0;
        foreach (var (type, quantity) in Table(ingredients))
        {
            if (!RecipeManager.Ingredients.TryGetValue(type, out var known) || !Counts(type, specialIngredients, out float share))
                continue;
            var unit = RecipeManager.Instance.CurrentRecipeIngredients.TryGetValue(type, out var entry)
                ? entry.QuantityUnit
                : BakingEnums.eIngredientUnit.ML;
            float amount = ConvertToMillimiters(type, quantity, unit) * known.Intensity * share;
            sum += amount;
            color = Color.LerpFree(color, known.Tint, amount == 0 ? 0 : Numbers.Clamp01(amount / sum));
        }
        return color;
    }

    public static Color GetSmoothieAverageTint(
        IReadOnlyDictionary<string, float> ingredients,
        IReadOnlyDictionary<string, IReadOnlyList<IMixedIngredient>>? specialIngredients = null
    )
    {
        var color = GetAverageTint(ingredients, specialIngredients);
        if (ingredients.Count < 2)
            return color;
        foreach (var (type, _) in Table(ingredients))
            if (Counts(type, specialIngredients, out _))
                color = AdjustAverageTint(color);
        return color;
    }

    /// <summary>Keeps a mixture from turning grey.</summary>
    public static Color AdjustAverageTint(Color color)
    {
        if (color is not { R: > TooBright, G: > TooBright, B: > TooBright })
            switch (GetLowestColourChannel(color))
            {
                case eColorChannel.RED:
                    color = Scaled(
                        color,
                        COLOR_CHANNEL_REDUCTION_RATIO,
                        COLOR_CHANNEL_AUGMENTATION_RATIO,
                        COLOR_CHANNEL_AUGMENTATION_RATIO
                    );
                    break;
                case eColorChannel.GREEN:
                    color = Scaled(color, COLOR_CHANNEL_REDUCTION_RATIO, COLOR_CHANNEL_REDUCTION_RATIO, COLOR_CHANNEL_AUGMENTATION_RATIO);
                    break;
                case eColorChannel.BLUE:
                    color = Scaled(
                        color,
                        COLOR_CHANNEL_AUGMENTATION_RATIO,
                        COLOR_CHANNEL_AUGMENTATION_RATIO,
                        COLOR_CHANNEL_REDUCTION_RATIO
                    );
                    break;
            }
        return new Color(Numbers.Clamp01(color.R), Numbers.Clamp01(color.G), Numbers.Clamp01(color.B), color.A);
    }

    static Color Scaled(Color c, float r, float g, float b) => new(c.R * r, c.G * g, c.B * b, c.A);

    /// <summary>None when another channel is far above it: such a colour is no grey.</summary>
    public static eColorChannel GetLowestColourChannel(Color color)
    {
        float lowest = MathF.Min(color.R, MathF.Min(color.G, color.B));
        if (MathF.Max(color.R, MathF.Max(color.G, color.B)) - lowest > MIN_COLOR_CHANNEL_DIFFERENCE)
            return eColorChannel.NONE;
        return color.R == lowest ? eColorChannel.RED
            : color.G == lowest ? eColorChannel.GREEN
            : eColorChannel.BLUE;
    }

    public static int RoundToNearestRecipeFraction(float percent) =>
        percent switch
        {
            < 5 => 0,
            < 29 => 25,
            < 42 => 33,
            < 58 => 50,
            < 71 => 66,
            < 88 => 75,
            _ => 100,
        };

    public static string ConvertFloatToFraction(float x)
    {
        int whole = (int)MathF.Floor(x);
        string part = RoundToNearestRecipeFraction((x - whole) * 100) switch
        {
            25 => "1/4",
            33 => "1/3",
            50 => "1/2",
            66 => "2/3",
            75 => "3/4",
            100 => "1",
            _ => "",
        };
        if (whole < 1)
            return part;
        string text = (part == "1" ? whole + 1 : whole).ToString(CultureInfo.InvariantCulture);
        return part is "" or "1" ? text : text + " " + part;
    }

    public static float GetHeightExtent(SceneObject item)
    {
        float bottom = float.MaxValue;
        float top = float.MinValue;
        foreach (var painter in item.GetAllInChildren<Renderer>())
        {
            var bounds = painter.Bounds;
            bottom = MathF.Min(bottom, bounds.Min.Y);
            top = MathF.Max(top, bounds.Max.Y);
        }
        return top < bottom ? 0 : (top - bottom) * 0.5f;
    }

    public static Vector3 GetWorldScale(Transform? transform)
    {
        var scale = Vector3.One;
        for (var t = transform; t is not null; t = t.Parent)
            scale = new Vector3(scale.X * t.LocalScale.X, scale.Y * t.LocalScale.Y, scale.Z * t.LocalScale.Z);
        return scale;
    }

    public static Transform? FindTransformInHierarchy(Transform? from, string name)
    {
        if (from is null || from.Name == name)
            return from;
        for (int i = 0; i < from.ChildCount; i++)
            if (FindTransformInHierarchy(from.Child(i), name) is { } found)
                return found;
        return null;
    }
}
