using Corvel.Engine;
using Corvel.QZB;

/// <summary>What is eaten or drunk on the bench.</summary>
sealed class Meal
{
    const int Tries = 200;
    const int AnswerFrames = 18;
    const float Empty = 0.1f; // nobody sees whether that little goes at once
    static readonly int s_picture = Shaders.Property(FoodConsumptionController.MATERIAL_TEXTURE_PROPERTY);

    RecipeEatingData? food;
    LunchboxDrinkingItem? drink;
    float? level; // of the drink
    bool isBegun;
    int hits;
    Vector2 lastBite;
    int held; // frames in which a finger lies on the drink and it does not sink
    Picture seen = new();

    /// <summary>All is eaten.</summary>
    public bool IsOver { get; private set; }

    public string Thing => drink is null ? "food" : "drink";

    FoodEvaluation? Eaten => food?.m_FoodCanvasEvaluation;

    bool IsOpen =>
        food is { IsDestroyed: false, m_FoodEatingCanvas.IsEnabled: true } || drink is { IsDestroyed: false, Owner.ActiveInScene: true };

    /// <summary>Somewhere on what is left, on the screen.</summary>
    public Vector2? FindFood(System.Random chance)
    {
        food ??= SceneObject.FindAll<RecipeEatingData>().FirstOrDefault();
        drink ??= SceneObject.FindAll<LunchboxDrinkingItem>().FirstOrDefault();
        if (!IsOpen || IsOver)
            return null;
        if (drink is not null)
            return TouchScript.PlaceOf(drink.GetInChildren<BakingTouchableObject>()!.Owner);
        if (food!.m_FoodRenderer is not { } shown || shown.SharedMaterial?.GetTexture(s_picture) is not { } photo)
            return null;
        for (int i = 0; i < Tries; i++)
        {
            var (x, y) = (chance.Next(photo.PixelWidth), chance.Next(photo.PixelHeight));
            if (!IsFood(photo, x, y))
                continue;
            var part = new Vector3((x + 0.5f) / photo.PixelWidth, (y + 0.5f) / photo.PixelHeight);
            return Camera.Main!.WorldToScreen(shown.Bounds.Min + Vector3.Scale(part, shown.Bounds.Size));
        }
        return null;
    }

    bool IsFood(Texture photo, int x, int y)
    {
        int at = (y * photo.PixelWidth + x) * 4;
        var color = photo.LookAtPixels().AsSpan(at, 4);
        return color[3] == byte.MaxValue
            && !Eaten!.IsGone(x, y)
            && !(Eaten.Dish is { } dish && color.SequenceEqual(dish.LookAtPixels().AsSpan(at, 4)));
    }

    /// <summary>To be called in each frame. What goes wrong in it?</summary>
    public (string Fault, string Thing)? Watch()
    {
        IsOver |= Eaten?.IsCompleted ?? drink?.IsCompleted ?? false;
        if (!IsOpen || IsOver)
            return null;
        var before = seen;
        seen = Picture.Of(food?.Owner ?? drink!.Owner);
        if (!(level < Empty) && before.FindLost(seen) is { } lost)
            return ("vanishes", lost);
        return drink is null ? WatchBites() : WatchDraught();
    }

    /// <summary>Each finger that comes down on food is a bite at once, and nothing else is.</summary>
    (string, string)? WatchBites()
    {
        int began = Inputs.Fingers.Count(finger => finger.Phase == FingerPhase.Began);
        bool isBitten = Eaten!.HitCount != hits || Eaten.LastBite != lastBite;
        (hits, lastBite) = (Eaten.HitCount, Eaten.LastBite);
        return began > 0 && !isBitten ? ("deaf", Thing)
            : began == 0 && isBitten ? ("vanishes", "food that nobody bites")
            : null;
    }

    /// <summary>It gets less as long as any finger lies on it.</summary>
    (string, string)? WatchDraught()
    {
        bool isSinking = drink!.CompleteRatio < level;
        level = drink.CompleteRatio;
        isBegun |= isSinking; // before, it is still shut
        bool isHeld = Inputs.Fingers.Any(finger => finger.Phase is not (FingerPhase.Ended or FingerPhase.Canceled));
        held = isBegun && isHeld && !isSinking ? held + 1 : 0;
        return held == AnswerFrames ? ("deaf", Thing) : null;
    }
}
