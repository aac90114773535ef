/*
 * Draws a two-point line below the text on the same object. OnStart fetches both parts and gives
 * the line a material of its own; Draw places the line, and OnFrame calls it again only when the
 * words differ from those last drawn.
 */
namespace Corvel.QZB;

/// <summary>A line under a text, always as long as its words.</summary>
public class UnderlineText : Component
{
    public Color m_LineColor = Color.White;
    public float m_SpaceBetweenLineAndText;
    public float m_LineWidth = 1;
    SceneText? m_Text;
    LineStrip? m_LineRenderer;
    string m_CurrentText = "";

    protected override void OnStart()
    {
        m_Text = Get<SceneText>();
        m_LineRenderer = Get<LineStrip>();
        m_LineRenderer.Live?.SharedMaterial = new Material(Shaders.ByName("Corvel Studios/Unlit Transparent")!);
        Draw();
    }

    protected override void OnFrame()
    {
        if (m_Text != null && m_Text.Text != m_CurrentText)
            Draw();
    }

    void Draw()
    {
        if (m_Text == null || m_LineRenderer == null)
            return;
        // Remembered for the comparison in OnFrame; a new color or width alone therefore waits for
        // the next change of text.
        m_CurrentText = m_Text.Text;
        m_LineRenderer.SharedMaterial!.Color = m_LineColor;
        m_LineRenderer.Width = m_LineWidth;
        m_LineRenderer.WorldSpace = false;
        var words = m_Text.Bounds;
        float y = words.Min.Y - m_SpaceBetweenLineAndText;
        // The line takes local points, so the corners of the text's bounds go through ToLocal
        // first.
        m_LineRenderer.SetPoints([
            m_Text.Transform.ToLocal(new Vector3(words.Min.X, y, words.Min.Z)),
            m_Text.Transform.ToLocal(new Vector3(words.Max.X, y, words.Max.Z)),
        ]);
    }
}
