/*
 * Shows the mat, lets SushiRollController follow the finger, and hides the part of the rice and
 * fillings that has been rolled over. OnBegin gives the sprites clipping shaders and remembers
 * their materials; the controller's event then sets the lower limit on these as the roll moves.
 * OnEnd stops listening and hides the parts again. Sushi calls OnDestroyed when the dish itself
 * goes.
 */
using Corvel.QZB.Steps;

namespace Corvel;

/// <summary>The mat rolls over all that lies on it.</summary>
[Authored]
public class SushiRollingStep : IStep
{
    /// <summary>How a sprite is hidden below a height.</summary>
    [Authored]
    public struct ClipShaderData()
    {
        public string ShaderName = "";
        public string MaxPositionPropertyName = "";
        public string MinPositionPropertyName = "";
        Shader? _shader;
        internal Shader? Shader => _shader ??= Shaders.ByName(ShaderName);
    }

    /// <summary>
    /// The largest finite float, so as a limit it leaves nothing clipped.
    /// </summary>
    const float NoLimit = 3.4028235e38f;
    const float BoardTime = 0.4f;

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
    /// Holds materials that have the lower limit, with the property already looked up, so a frame
    /// costs one SetFloat for each.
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
        // With a Top of 5 the board comes from 10 below its place.
        if (_cuttingBoardVisual is { } board)
            Moves.ComeFrom(board, board.Transform.Position - new Vector3(0, 2 * ScreenEdges.Top), BoardTime);
        // This must come before Setup. It ends by lifting the limit, which would wipe out the
        // first height sent by Setup, and that height needs the materials gathered here.
        SetClippingShaders();
        if (_sushiRollController == null)
            return;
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
    /// Called by OnEnd and again by the dish; removing a handler that is no longer there does
    /// nothing.
    /// </summary>
    public void OnDestroyed() => _sushiRollController.Live?.SushiClippingUpdated -= UpdateClipHeight;

    void SetClippingShaders()
    {
        // The step can begin again after going back, so the lists are emptied or they would hold
        // the earlier sprites too.
        _unrolledSushiRenderers.Clear();
        _clipped.Clear();
        _sushiContainer?.Owner.GetAllInChildren(_unrolledSushiRenderers, false);
        if (_ingredientsRoot != null)
            _unrolledSushiRenderers.AddRange(_ingredientsRoot.GetAllInChildren<CorvelSprite>(false));
        foreach (var sprite in _unrolledSushiRenderers)
        {
            if (sprite.MeshRenderer?.OwnMaterial is not { } look)
                continue;
            // The case matters: "SushiRice" gets the rice shader, "rice_left" the general one.
            var clip = sprite.Name.Contains("Rice", StringComparison.Ordinal) ? _riceClipShaderData : _genericClipShaderData;
            // The shader is set before the properties are asked for, since it decides which of
            // them exist. If none is found, the sprite keeps its own.
            if (clip.Shader is { } shader)
                look.Shader = shader;
            if (look.Has(clip.MaxPositionPropertyName))
                look.SetFloat(clip.MaxPositionPropertyName, NoLimit);
            // A material without the lower limit stays out of the list and is not clipped.
            if (look.Has(clip.MinPositionPropertyName))
                _clipped.Add((look, Shaders.Property(clip.MinPositionPropertyName)));
        }
        UpdateClipHeight(-NoLimit);
    }

    void UpdateClipHeight(float clipHeight)
    {
        foreach (var (look, lower) in _clipped)
            look.SetFloat(lower, clipHeight);
    }

    /// <summary>
    /// Lifts the limit so that all is seen whole again; the clipping shaders stay on the sprites.
    /// </summary>
    public void Undo() => UpdateClipHeight(-NoLimit);
}
