/*
 * Takes the sushi from loose rice to the served plate: rice is added, patted flat, covered with
 * fillings, rolled, cut and shown. Each class is one stage: OnBegin sets up its scene objects and
 * OnEnd leaves it, and where there is an Undo it puts back what a repeat needs. The stages do not
 * call one another and keep their own references and state. Spreading reports its end through
 * PreparationEvent, and rolling follows the heights that its roll controller raises.
 */
using Corvel.QZB;
using Corvel.QZB.Steps;

namespace Corvel;

[Authored]
public class SushiAddRiceStep : IStep
{
    [Authored]
    SceneObject? _sushiTray;

    public void OnBegin() => _sushiTray.Live?.Active = true;

    public void OnEnd() { }
}

/// <summary>Heaps of rice become flat with each tap.</summary>
[Authored]
public class SushiSpreadRiceStep : IStep
{
    [Authored]
    Transform? _tapToSwitchSpriteControllersContainer;

    /// <summary>The rice as it fell; the heaps to pat take its place.</summary>
    [Authored]
    SceneObject? _fallenRice;

    /// <summary>
    /// Filled by GatherControllers; OnEnd and Undo work on the heaps of the latest gathering.
    /// </summary>
    TapToSwitchSprite[] _tapToSwitchSprites = [];
    int _spriteControllersDoneCount;

    void Show(bool toPat)
    {
        _tapToSwitchSpriteControllersContainer.Live?.Owner.Active = toPat;
        _fallenRice.Live?.Active = !toPat;
    }

    void GatherControllers() =>
        _tapToSwitchSprites =
            _tapToSwitchSpriteControllersContainer == null
                ? []
                : [.. _tapToSwitchSpriteControllersContainer.Owner.GetAllInChildren<TapToSwitchSprite>(false)];

    public void OnBegin()
    {
        Show(true);
        GatherControllers();
        foreach (var heap in _tapToSwitchSprites)
        {
            // Taking the handler off first means a repeated OnBegin can not make one heap count
            // twice.
            heap.FinalSpriteStateReached -= OnFinalSpriteReached;
            heap.FinalSpriteStateReached += OnFinalSpriteReached;
            heap.IsEnabled = true;
        }
        // Without heaps no handler would ever run, so the event is sent at once.
        if (_tapToSwitchSprites.Length == 0)
            PreparationEvent.Send();
    }

    public void OnEnd()
    {
        foreach (var heap in _tapToSwitchSprites)
            heap.FinalSpriteStateReached -= OnFinalSpriteReached;
    }

    void OnFinalSpriteReached()
    {
        // The heaps are gathered anew so that the count is compared with those found now. With
        // three heaps, the third call makes the count 3 and sends the event.
        GatherControllers();
        if (++_spriteControllersDoneCount == _tapToSwitchSprites.Length)
            PreparationEvent.Send();
    }

    public void Undo()
    {
        foreach (var heap in _tapToSwitchSprites)
            heap.Reset();
        // Left at 3 after three heaps, the next round would count 4, 5, 6 and never meet the
        // length again.
        _spriteControllersDoneCount = 0;
        Show(false);
    }
}

/// <summary>Fillings fall onto the rice, each kind on its places.</summary>
[Authored]
public class SushiIngredientCuttingStep : IStep
{
    [Authored]
    IngredientAnchors? _ingredientAnchors;

    [Authored]
    SceneObject? _ingredientsRoot;

    /// <summary>
    /// Lets the anchors be initialized on the first OnBegin only; later visits just show the
    /// fillings again.
    /// </summary>
    bool _hasPlaces;

    public void OnBegin()
    {
        if (!_hasPlaces && _ingredientAnchors != null)
            _ingredientAnchors.Initialize();
        _hasPlaces = true;
        _ingredientsRoot.Live?.Active = true;
    }

    public void OnEnd() => _ingredientsRoot.Live?.Active = false;
}

/// <summary>The mat rolls over all that lies on it.</summary>
[Authored]
public class SushiRollingStep : IStep
{
    /// <summary>How a sprite is hidden below a height.</summary>
    [Authored]
    public struct ClipShaderData()
    {
        /// <summary>
        /// The struct declares a constructor so that these initial values apply with new(); a
        /// default value would leave the names null.
        /// </summary>
        public string ShaderName = "";
        public string MaxPositionPropertyName = "";
        public string MinPositionPropertyName = "";
        Shader? _shader;
        internal Shader? Shader => _shader ??= Shaders.ByName(ShaderName);
    }

    /// <summary>
    /// The largest finite float. As an upper bound, or negated as a lower one, it lies beyond any
    /// height in the scene, so nothing is clipped.
    /// </summary>
    const float NoLimit = 3.4028235e38f;

    [Authored]
    SushiRollController? _sushiRollController;

    [Authored]
    SceneObject? _ingredientsRoot;

    [Authored]
    SceneObject? _cuttingBoardVisual;

    [Authored]
    Transform? _sushiContainer;

    [Authored]
    ClipShaderData _genericClipShaderData = new();

    [Authored]
    ClipShaderData _riceClipShaderData = new();

    readonly List<CorvelSprite> _unrolledSushiRenderers = [];
    /// <summary>
    /// Material and property id are looked up once in SetClippingShaders, so that each height
    /// update only writes floats.
    /// </summary>
    readonly List<(Material Look, int Lower)> _clipped = []; // the finger moves in every frame

    void Show(bool visible)
    {
        _ingredientsRoot.Live?.Active = visible;
        _sushiRollController.Live?.Owner.Active = visible;
        _cuttingBoardVisual.Live?.Active = visible;
    }

    public void OnBegin()
    {
        Show(true);
        // Comes before the subscription, so that the list of clipped materials is complete when
        // the first height arrives.
        SetClippingShaders();
        if (_sushiRollController == null)
            return;
        // Subscribed before Setup and StartAnimation, so that a height raised by either is already
        // heard.
        _sushiRollController.SushiClippingUpdated += UpdateClipHeight;
        _sushiRollController.Setup();
        _sushiRollController.IsEnabled = true;
        _sushiRollController.StartAnimation();
    }

    public void OnEnd()
    {
        OnDestroyed();
        Show(false);
    }

    /// <summary>
    /// Also called by OnEnd. Removing a handler that is no longer there does nothing, so both calls
    /// may come in turn.
    /// </summary>
    public void OnDestroyed()
    {
        if (_sushiRollController != null)
            _sushiRollController.SushiClippingUpdated -= UpdateClipHeight;
    }

    void SetClippingShaders()
    {
        // Both lists are rebuilt on each OnBegin; without clearing, sprites from an earlier visit
        // would be listed again.
        _unrolledSushiRenderers.Clear();
        _clipped.Clear();
        _sushiContainer?.Owner.GetAllInChildren(_unrolledSushiRenderers, false);
        if (_ingredientsRoot != null)
            _unrolledSushiRenderers.AddRange(_ingredientsRoot.GetAllInChildren<CorvelSprite>(false));
        foreach (var sprite in _unrolledSushiRenderers)
        {
            if (sprite.MeshRenderer?.OwnMaterial is not { } look)
                continue;
            // The match is by case: a sprite named "RiceLeft" takes the rice data, one named
            // "riceLeft" the generic.
            var clip = sprite.Name.Contains("Rice", StringComparison.Ordinal) ? _riceClipShaderData : _genericClipShaderData;
            // The shader is set before the properties are asked for, because which ones a material
            // has depends on its shader.
            if (clip.Shader is { } shader)
                look.Shader = shader;
            if (look.Has(clip.MaxPositionPropertyName))
                look.SetFloat(clip.MaxPositionPropertyName, NoLimit);
            // Only the lower bound is kept for updates, since it alone moves with the roll; the
            // upper one stays unlimited.
            if (look.Has(clip.MinPositionPropertyName))
                _clipped.Add((look, Shaders.Property(clip.MinPositionPropertyName)));
        }
        // Starts with everything visible, whatever height an earlier roll left in the materials.
        UpdateClipHeight(-NoLimit);
    }

    void UpdateClipHeight(float clipHeight)
    {
        foreach (var (look, lower) in _clipped)
            look.SetFloat(lower, clipHeight);
    }

    /// <summary>
    /// Only the clipping is taken back here; showing and hiding belong to OnBegin and OnEnd.
    /// </summary>
    public void Undo() => UpdateClipHeight(-NoLimit);
}

/// <summary>The roll is cut; inside is what the child put in.</summary>
[Authored]
public class SushiCuttingStep : IStep
{
    [Authored]
    SceneObject? _cutSushiRoot;

    [Authored]
    SceneObject? _sushiTray;

    [Authored]
    SushiPieceController? _sushiPieceController;

    [Authored]
    Bowl? _bowl;

    public void OnBegin()
    {
        _sushiTray.Live?.Active = false;
        if (_bowl != null && _sushiPieceController != null)
        {
            // The pieces are put together before the loop changes their sprites for each
            // ingredient in the bowl.
            _sushiPieceController.PutTogether();
            foreach (var (ingredient, _) in _bowl.CurrentIngredientsInBowl)
                _sushiPieceController.ChangeSprite(ingredient);
        }
        if (_cutSushiRoot == null)
            return;
        _cutSushiRoot.Active = true;
        if (_cutSushiRoot.Get<SlicingSequence>() is not { } cuts)
            return;
        // Reached only with a root that has a SlicingSequence; the root is made active first.
        cuts.Reset();
        cuts.Disable(); // the knife will open the first one
    }

    public void OnEnd()
    {
        _cutSushiRoot.Live?.Active = false;
        // The highlights go on as the step is left, and Undo turns them off again.
        ShowHighlights(true);
    }

    void ShowHighlights(bool visible)
    {
        // Without a controller the loop runs over an empty list.
        foreach (var piece in _sushiPieceController?.SushiPieces ?? [])
            piece.SetHighlightSprite(visible);
    }

    public void Undo()
    {
        ShowHighlights(false);
        _sushiTray.Live?.Active = true;
    }
}

/// <summary>The plate with its places.</summary>
[Authored]
public class SushiCompleteStep : IStep
{
    [Authored]
    SceneObject? _completeSushiContent;

    [Authored]
    SushiDisplay? _sushiDisplay;

    /// <summary>
    /// Undo leaves this set, so that going back and forth adds the tray to the save list only once.
    /// </summary>
    bool _isSaved;

    public void OnBegin()
    {
        _completeSushiContent.Live?.Active = true;
        _sushiDisplay.Live?.StartHintDisplay();
        if (!_isSaved)
            RecipeManager.Instance.AddToSaveItemList("SushiTray", "PayoffStep");
        _isSaved = true;
    }

    public void OnEnd() { }

    public void Undo() => _completeSushiContent.Live?.Active = false;
}
