/*
 * Bowls that differ from the plain one in how they are tinted, what moves with their content or
 * which state they remember. They override hooks of Bowl and mostly call the base first, then
 * adjust their own part. MoldInOven passes rising and colour on to the batter it currently holds,
 * while CupcakeBowl ties its state to whether the added ingredients are shown.
 */
namespace Corvel.QZB;

/// <summary>Fruit keeps its colour when it is blended.</summary>
public class SmoothieBowl : Bowl
{
    public override Color GetAverageTint() =>
        BakingUtils.GetSmoothieAverageTint(m_CurrentIngredientsInBowl, BowlContentController?.MixedPieces);
}

/// <summary>A glass with something on top that goes down with the drink.</summary>
public class GlassBowl : SmoothieBowl
{
    [Authored]
    BakingTouchableObject? m_TouchableObject;

    [Authored]
    SceneObject? m_Icing;

    public bool m_ForceCenterPositionWhileDrinking;
    public Transform? m_MixtureTop;

    public BakingTouchableObject? TouchableObject => m_TouchableObject;
    public SceneObject? Icing
    {
        get => m_Icing;
        set => m_Icing = value;
    }

    protected override void OnWake()
    {
        base.OnWake();
        m_TouchableObject.Live?.IsActive = false;
    }

    protected override void OnFrame()
    {
        // Only X follows the drink's surface; height and depth of the icing are left to whatever
        // else moves it.
        if (m_ForceCenterPositionWhileDrinking && m_MixtureTop != null && m_Icing != null && !PauseManager.Instance.IsPaused)
            m_Icing.Transform.Position = m_Icing.Transform.Position.WithX(m_MixtureTop.Position.X);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_TouchableObject = null;
    }
}

/// <summary>Its batter rises in the oven and never sinks back.</summary>
public class MoldInOven : Bowl
{
    public Color m_DefaultColor = Color.White;
    public bool m_UseDefaultColor;
    float m_CurrentRatio;

    /// <summary>
    /// Looked up on every use, so it follows a change of content. It is null for content of another
    /// kind, and the calls made through it then do nothing.
    /// </summary>
    ScalableMixtureInOven? Batter => BowlContentController?.CurrentBowlContent as ScalableMixtureInOven;

    public override void Reset()
    {
        base.Reset();
        m_CurrentRatio = 0;
        // Goes straight to the batter, because UpdateRise(0) would return early now that the ratio
        // is 0.
        Batter?.UpdateRising(0);
    }

    public override void CopyContentFrom(Bowl fromBowl)
    {
        base.CopyContentFrom(fromBowl);
        // Has to follow the base, so that the powder volume is read after the content was copied.
        Batter?.CopyPowderVolumeToRisingVolume();
    }

    /// <summary>
    /// The default colour holds only until food colouring is added; from then on the mixed tint
    /// counts.
    /// </summary>
    public override Color GetAverageTint() => m_UseDefaultColor && m_FoodColoring.Count == 0 ? m_DefaultColor : base.GetAverageTint();

    public virtual void UpdateRise(float ratio)
    {
        // Only a higher ratio gets through: after 0.3 and 0.6, a 0.5 is ignored. Reset sets the
        // mark back to 0.
        if (ratio <= m_CurrentRatio)
            return;
        m_CurrentRatio = ratio;
        Batter?.UpdateRising(ratio);
    }

    public virtual void SetColor(Color newColor, float changeTime) => Batter?.SetColor(newColor, changeTime);

    public virtual void ResetColor() => Batter?.ResetColor();
}

/// <summary>Shows powder only.</summary>
public class PowderMold : Bowl
{
    public override void UpdateAverageTint() =>
        BowlContentController?.UpdateContentAverageTint(0, GetRatio(BakingEnums.eIngredientCategory.POWDER), GetAverageTint());
}

/// <summary>The batter's bowl; what was added stands in it until the batter is coloured.</summary>
public class CupcakeBowl : Bowl, IRemembersState
{
    public enum eState
    {
        EMPTY,
        EGG_BEGONE,
    }

    protected eState m_CurrentState;
    public SceneObject? m_Ingredients;

    /// <summary>A child who goes back finds the eggs again.</summary>
    public virtual object State
    {
        get => m_CurrentState;
        set
        {
            SetState((eState)value);
            // SetState only hides the ingredients, so going back to EMPTY has to show them here.
            if (m_Ingredients != null && m_CurrentState == eState.EMPTY)
                m_Ingredients.Active = true;
        }
    }

    protected override void OnWake()
    {
        base.OnWake();
        Reset();
    }

    public override void Reset()
    {
        base.Reset();
        SetState(eState.EMPTY);
    }

    protected virtual void SetState(eState state)
    {
        m_CurrentState = state;
        if (state == eState.EGG_BEGONE && m_Ingredients != null)
            m_Ingredients.Active = false;
    }

    public override void UpdateState(int stateIndex)
    {
        // Indexes above 1 are logged and dropped before the base or the state is touched.
        if (stateIndex > (int)eState.EGG_BEGONE)
        {
            Log.Warning(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"Invalid state index ({stateIndex})."), Owner);
            return;
        }
        base.UpdateState(stateIndex);
        // Any accepted index, even 0, ends the EMPTY state and hides the ingredients.
        if (m_CurrentState == eState.EMPTY)
            SetState(eState.EGG_BEGONE);
    }
}
