namespace Corvel.QZB;

/// <summary>A hand takes a thing and shows, without a word, where it belongs.</summary>
public class CarryingHint : Component
{
    public const string TemplateName = "CarryingHand";
    public const string TemplateFolder = "Hints/";
    public const float Duration = 2;
    const float FadeTime = 0.25f;
    const float TakeTime = 0.4f;
    const float ArriveTime = 1.6f;
    const float Depth = -30; // before the tray and the narrator, behind the sheet with which a pause darkens them

    public CorvelSprite? m_Hand;

    public static CarryingHint? MakeFor(SceneObject thing)
    {
        var hand = RecipeAssetsLoader.LoadAssetItem<CarryingHint>(TemplateName, TemplateFolder);
        hand.Live?.Owner.MoveUnder(thing);
        return hand;
    }

    /// <summary>So long after it has come.</summary>
    public void Show(Vector3 from, Vector3 to, float time)
    {
        float share = Numbers.Clamp01((time - TakeTime) / (ArriveTime - TakeTime));
        Transform.Position = Vector3.Lerp(from, to, share * share * (3 - 2 * share)).WithZ(Depth);
        m_Hand.Live?.Alpha = Numbers.Clamp01(MathF.Min(time, Duration - time) / FadeTime);
        Owner.Active = true;
    }

    public void Hide() => Owner.Active = false;
}
