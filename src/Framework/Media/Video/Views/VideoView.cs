/*
 * Loads a film by its reference, shows it and then triggers FlowActionOnClosed. The way runs from
 * OnViewOpened through LoadVideoResource and OnLoaded to Play, whose callbacks report the end.
 * Completion, skipping, a failed load and a regained focus meet in TriggerFlowActionOnClosed,
 * where _isOver lets the first one through. Forget gives up the copy and the loaded asset, both
 * there and in OnViewClosed.
 */
using Corvel.Flow;

namespace Corvel.Video;

/// <summary>A film by its key.</summary>
[Authored]
public sealed class AssetReferenceVideoResource : AssetKey
{
    public AssetReferenceVideoResource() { }

    public AssetReferenceVideoResource(string key)
        : base(key) { }
}

/// <summary>A place of the flow where a film is shown. It leads on when the film ends, and at once when there is none.</summary>
public class VideoView : View
{
    public const string FLOW_ACTION_ON_CLOSED = "FLOW_ACTION_ON_CLOSED";
    public const string VIDEO_RESOURCE_REFERENCE = "VIDEO_RESOURCE_REFERENCE";

    [Authored]
    AssetReferenceVideoResource? _resourceReference;

    VideoResource? _resource;
    bool _isOver;

    public string? FlowActionOnClosed { get; set; }

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        // An absent key keeps the value already set; a present one with null clears it.
        if (parameters?.ContainsKey(FLOW_ACTION_ON_CLOSED) == true)
            FlowActionOnClosed = GetParameter(FLOW_ACTION_ON_CLOSED)?.ToString();
        if (parameters?.ContainsKey(VIDEO_RESOURCE_REFERENCE) == true)
            _resourceReference = GetParameter(VIDEO_RESOURCE_REFERENCE) as AssetReferenceVideoResource;
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        LoadVideoResource();
    }

    /// <summary>The film has gone, whether it told or not.</summary>
    public override void OnFocusGain()
    {
        base.OnFocusGain();
        TriggerFlowActionOnClosed();
    }

    protected virtual void LoadVideoResource()
    {
        if (_resourceReference is not { IsValid: true } reference)
        {
            TriggerFlowActionOnClosed();
            return;
        }
        try
        {
            reference.Load<VideoResource>().Completed += OnLoaded;
        }
        catch (InvalidOperationException e)
        {
            Log.Warning($"A film was not loaded: {e.Message}", this); // nothing can be loaded by key yet
            TriggerFlowActionOnClosed();
        }
    }

    void OnLoaded(Operation loading)
    {
        // The load may end after the view has gone; by then nothing must be played or triggered.
        if (IsDestroyed || State == ViewStateId.Closed)
            return;
        // An asset that is missing or of another type leads on as if the film had ended.
        if (_resourceReference?.Asset is not VideoResource loaded)
        {
            TriggerFlowActionOnClosed();
            return;
        }
        // Forget destroys _resource, so it has to be a copy of this view's own and not the loaded
        // asset.
        _resource = Copy(loaded);
        _resource.Name = loaded.Name;
        Play(_resource);
    }

    public void Play(VideoResource resource) =>
        CorvelVideoPlayer.TriggerVideoView(
            resource,
            new VideoPlayerCallbacks { PlaybackCompleted = OnVideoCompleted, PlaybackSkipped = OnVideoSkipped }
        );

    protected virtual void OnVideoCompleted(VideoResource? resource) => TriggerFlowActionOnClosed();

    protected virtual void OnVideoSkipped(VideoResource? resource) => TriggerFlowActionOnClosed();

    protected virtual void TriggerFlowActionOnClosed()
    {
        if (_isOver)
            return;
        // Set before the action is triggered, which may lead back here through OnFocusGain or a
        // late callback.
        _isOver = true;
        Forget();
        if (!string.IsNullOrEmpty(FlowActionOnClosed))
            VideoPlayerViewFlow.TriggerAction(FlowActionOnClosed, Parameters);
    }

    void Forget()
    {
        Destroy(_resource);
        // Cleared so that a second call, from OnViewClosed after the film ended, does not destroy
        // the copy again.
        _resource = null;
        _resourceReference?.Release();
    }

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        Forget();
    }
}
