using Corvel.Engine;

/// <summary>A late frame is made up for without a picture: only pictures count.</summary>
sealed class PictureCounter : Component
{
    public int Count { get; private set; }

    protected internal override void OnCameraDrawn() => Count++;
}
