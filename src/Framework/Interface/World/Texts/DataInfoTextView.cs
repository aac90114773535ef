namespace Corvel.UI.Components.Text;

/// <summary>Shows a number or a word.</summary>
public abstract class DataInfoTextView : Component
{
    public SceneText? TextMesh;

    public virtual void UpdateView(int data) => UpdateText(FormatData(data));

    public virtual void UpdateView(string data) => UpdateText(FormatData(data));

    public virtual void UpdateView(float data) => UpdateText(FormatData(data));

    public virtual string FormatData(int data) => data.ToString(System.Globalization.CultureInfo.CurrentCulture);

    public virtual string FormatData(string data) => data;

    public virtual string FormatData(float data) => data.ToString(System.Globalization.CultureInfo.CurrentCulture);

    public void UpdateText(string text) => TextMesh.Live?.Text = text;
}
