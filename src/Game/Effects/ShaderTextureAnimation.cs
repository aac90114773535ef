/*
 * Steps through m_Textures at a fixed rate and loops. OnStart works out the time per picture and
 * shows the first; OnFrame counts up to that time and sets the next one on the renderer's
 * material.
 */
namespace Corvel.QZB;

/// <summary>A flip-book on one picture of a material.</summary>
public class ShaderTextureAnimation : Component
{
    public List<Texture> m_Textures = [];
    public Renderer? m_Renderer;
    public string m_TextureName = "_MainTex";
    public int m_FramePerSecond = 10;
    int m_TextureIndex;
    float m_Accumulator;
    float m_MaxCount;

    protected override void OnStart()
    {
        // 0 frames per second gives infinity in float division, so the first picture stays.
        m_MaxCount = 1f / m_FramePerSecond;
        Show();
    }

    protected override void OnFrame()
    {
        if (m_Textures.Count == 0 || PauseManager.Instance.IsPaused || (m_Accumulator += Time.Delta) < m_MaxCount)
            return;
        // Subtracting keeps the rest for the next picture: with a step of 0.1, a count of 0.13
        // leaves 0.03.
        m_Accumulator -= m_MaxCount;
        Show();
        m_TextureIndex = (m_TextureIndex + 1) % m_Textures.Count;
    }

    void Show()
    {
        if (m_Renderer != null && m_TextureIndex < m_Textures.Count)
            m_Renderer.OwnMaterial?.SetTexture(m_TextureName, m_Textures[m_TextureIndex]);
    }

    public void OrderTextures() => m_Textures.Sort((a, b) => TextOrder.Default.Compare(a.Name, b.Name));
}
