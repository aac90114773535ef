namespace Corvel.Flow.LoadingScreens;

/// <summary>Holds the last picture while scenes change.</summary>
public class ScreenBufferLoadingScreen : LoadingScreen
{
    [Authored]
    LoadingScreenMode _mode;

    [Authored]
    Vector2Int _textureSize = new(1024, 1024);

    readonly FrozenPicture _picture = new();

    public LoadingScreenMode CurrentMode
    {
        get => _mode;
        set => _mode = value;
    }
    public Vector2Int TextureSize
    {
        get => _textureSize;
        set => _textureSize = value;
    }

    protected override void OnWake()
    {
        DestroyOnHidden = false;
        DeactivateAfterLoading = false;
    }

    public override void Show(Action? show, Dictionary<string, object?>? flowParameters)
    {
        IsBusy = true;
        Owner.Active = true;
        _picture.Freeze(Owner, _mode == LoadingScreenMode.RenderTexture ? _textureSize : null);
        DelayCall.ByOneFrame(() =>
        {
            if (this != null)
                base.Show(show, flowParameters);
        });
    }

    protected override void OnHidden()
    {
        _picture.Release();
        base.OnHidden();
    }

    protected override void OnDestroyed()
    {
        _picture.Release();
        base.OnDestroyed();
    }
}
