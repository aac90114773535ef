/*
 * Runs a bowl through two phases: butter is creamed, then CustomAction leaves a picture of that
 * cream lying below and empties the real mixture for what follows. The State setter takes this
 * back when the saved look is from before the change. Apart from that, the bowl has a view from
 * above and one from the side; SetupRecipeItem starts with the first, and the transfer
 * controller's events switch between them.
 */
namespace Corvel.QZB.Bowls;

/// <summary>Butter is creamed in it; what comes after that lies on top of the cream. It is worked in from above and poured from the side.</summary>
public class CakeBowl : CupcakeBowl
{
    const float SomeCream = 0.1f;

    /// <summary>
    /// Pieces is the base bowl's own state, carried along unread.
    /// </summary>
    sealed record Look(object Pieces, bool IsCreamCovered);

    [Authored]
    Renderer? _liquidFrontCreamedButter;

    [Authored]
    Renderer? _liquidFrontMilk;

    [Authored]
    Renderer? _creamedButterFake;

    [Authored]
    Transform? _liquidFullCreamedButterTransform;

    [Authored]
    Transform? _liquidFullMilkTransform;

    [Authored]
    SceneObject? _viewFromAbove;

    [Authored]
    SceneObject? _viewFromTheSide;

    Vector3 _liquidFullAtRest;
    bool _isCreamCovered;

    public override object State
    {
        get => new Look(base.State, _isCreamCovered);
        set
        {
            if (value is not Look look)
                return;
            // The base state comes back first; Uncover then empties the mixture and exchanges the
            // surfaces. A look in which the cream was covered already leaves them alone.
            base.State = look.Pieces;
            if (_isCreamCovered && !look.IsCreamCovered)
                Uncover();
        }
    }

    public override void CustomAction()
    {
        base.CustomAction();
        // Must come before EmptyMixture, since it copies the size and tint of the cream that is
        // about to be cleared.
        LeaveCreamBelow();
        EmptyMixture();
        if (_liquidFullCreamedButterTransform != null && _liquidFullMilkTransform != null)
        {
            // Remembers the cream's full height before the milk's replaces it, so that Uncover can
            // give it back.
            _liquidFullAtRest = _liquidFullCreamedButterTransform.LocalPosition;
            _liquidFullCreamedButterTransform.LocalPosition = _liquidFullMilkTransform.LocalPosition;
        }
        ShowMilk(true);
    }

    /// <summary>It looks as the child has stirred it.</summary>
    void LeaveCreamBelow()
    {
        if (_creamedButterFake == null || _liquidFrontCreamedButter == null)
            return;
        var (below, stirred) = (_creamedButterFake.Transform, _liquidFrontCreamedButter.Transform);
        if (stirred.WorldScale.X < SomeCream) // the child has come back: it lies there as before
            return;
        // Takes over x and y but keeps its own depth, so its order among the other layers does not
        // change.
        below.Position = stirred.Position.WithZ(below.Position.Z);
        below.WorldScale = stirred.WorldScale;
        MixtureLayer.Paint(_creamedButterFake, GetAverageTint());
    }

    /// <summary>
    /// Clears the contents and then resets the volumes of each scalable mixture, so the next
    /// ingredient starts from nothing. Other kinds of content, absent volumes and a missing
    /// controller are passed over.
    /// </summary>
    void EmptyMixture()
    {
        ClearBowlContent();
        foreach (var content in BowlContentController?.m_BowlContents ?? [])
        {
            if (content is not ScalableMixture mixture)
                continue;
            mixture.ForceLiquidRatioCausedBySpecialIngredient(0);
            foreach (var volume in (ReadOnlySpan<Volume?>)[mixture.m_LiquidVolume, mixture.m_PowderVolume, mixture.m_MixedPowderVolume])
            {
                if (volume == null)
                    continue;
                volume.IsMixedVolume = false;
                volume.Reset();
            }
        }
    }

    /// <summary>
    /// The still picture of the cream and the milk's surface are seen together, and the stirred
    /// cream's surface only without them.
    /// </summary>
    void ShowMilk(bool isCreamCovered)
    {
        _isCreamCovered = isCreamCovered;
        _creamedButterFake.Live?.Enabled = isCreamCovered;
        _liquidFrontCreamedButter.Live?.Enabled = !isCreamCovered;
        _liquidFrontMilk.Live?.Enabled = isCreamCovered;
    }

    /// <summary>
    /// Reverses CustomAction: the full height, an empty mixture and the cream's own surface. The
    /// setter calls it only while the cream is covered.
    /// </summary>
    void Uncover()
    {
        _liquidFullCreamedButterTransform.Live?.LocalPosition = _liquidFullAtRest;
        EmptyMixture();
        ShowMilk(false);
    }

    public override void SetupRecipeItem(
        Vector3 displayPosition,
        Vector3 displayScale,
        bool displayFromLeftSide,
        bool shouldHideOnPrevious,
        bool shouldHideOnNext,
        bool shouldMove
    )
    {
        base.SetupRecipeItem(displayPosition, displayScale, displayFromLeftSide, shouldHideOnPrevious, shouldHideOnNext, shouldMove);
        // Each setup begins from above, whatever view the last transfer left behind.
        Show(fromTheSide: false);
        UpdateAverageTint(); // after going back what was poured is in it again
        // The side view is needed only for pouring, so other steps neither fill it nor listen to
        // the controller.
        if (RecipeManager.Instance.GetCurrentRecipeStep() is not BowlTransferRecipeStep || _viewFromTheSide == null)
            return;
        _viewFromTheSide.Active = true; // it fills only while it is awake
        _viewFromTheSide.GetInChildren<DynamicMixture>(true)?.UpdateContentAverageTint(1, 0, GetAverageTint());
        _viewFromTheSide.Active = false;
        // From here on drag events reach OnNotify, which changes the view.
        BowlTransferController?.RegisterObserver(this);
    }

    /// <summary>It stands there as everything on the table does; in the hand it shows how it tilts and how full it is.</summary>
    public override void OnNotify(ISubject subject, object? argument)
    {
        // Picking the bowl up shows its side. If it is put back before the transfer is complete,
        // it is seen from above again; afterwards it keeps the side view.
        base.OnNotify(subject, argument);
        if (argument is BowlTransferController.eBowlObjectEvent.DRAG_BEGAN)
            Show(fromTheSide: true);
        else if (argument is BowlTransferController.eBowlObjectEvent.BACK_TO_IDLE)
            Show(fromTheSide: BowlTransferController is { IsTransferCompleted: true });
    }

    void Show(bool fromTheSide)
    {
        _viewFromAbove.Live?.Active = !fromTheSide;
        _viewFromTheSide.Live?.Active = fromTheSide;
    }
}
