using Corvel.Flow;

namespace Corvel.Player;

/// <summary>Takes pictures of the play at even distances, named after time and view: what a child sees between two steps.</summary>
sealed class Film(string folder, float picturesPerSecond)
{
    double next;

    public void Look()
    {
        if (Time.ExactNow < next || !Graphics.Device.IsReal)
            return;
        next = Time.ExactNow + 1 / picturesPerSecond;
        string view = FlowManager.Instance.CurrentView?.Key ?? "START";
        GameWindow.SavePicture(Path.Combine(folder, $"{Time.ExactNow:0000.00}-{view}.png"));
    }
}
