namespace Corvel.UI.Components.Text;

/// <summary>Fits a text into the box on its object: lines that are short enough, letters that are small enough.</summary>
public class BoundedText : Component
{
    public event Action? OnTextRefreshed;
    public bool IsMultiline;
    public float CharacterSizeMin = 0.02f;
    public float MultilineCharacterSizeStep = 0.5f;
    public Color TextColor = Color.Black;
    public bool IgnoreTextColor;

    [Authored]
    bool _cancelRefreshIfTextSizeIsZero;

    TextSizeCalculator? _textSizeCalculator;
    SceneText? _textMesh;
    bool _isInitialized;

    public string CurrentText { get; private set; } = "";
    public float DefaultCharacterSize { get; private set; }

    protected void Initialize()
    {
        if (_isInitialized)
            return;
        _isInitialized = true;
        _textMesh = Get<SceneText>();
        if (_textMesh is null)
            return;
        DefaultCharacterSize = _textMesh.CharacterSize;
        CurrentText = _textMesh.Text;
        _textSizeCalculator = new TextSizeCalculator(_textMesh);
        Refresh();
        if (!IgnoreTextColor)
            SetTextColor(TextColor, true);
    }

    internal void ScaleLetters(float by)
    {
        DefaultCharacterSize *= by;
        CharacterSizeMin *= by;
    }

    protected override void OnStart() => Initialize();

    protected override void OnDestroyed() => _textSizeCalculator = null;

    /// <summary>A hook for texts that hold marks of their own.</summary>
    public virtual string ParseAndReplaceText(string text) => text;

    public virtual void UpdateText(string text)
    {
        Initialize();
        text = ParseAndReplaceText(text ?? "");
        if (_textMesh is null || text == _textMesh.Text)
            return;
        Show(text);
        Refresh();
    }

    void Show(string text)
    {
        if (_textMesh!.CharacterSize != DefaultCharacterSize)
            _textMesh.CharacterSize = DefaultCharacterSize;
        _textMesh.Text = text;
    }

    /// <summary>Fits the text again, since somebody may have written to it directly.</summary>
    protected override void OnLateFrame()
    {
        if (_textMesh is null || ReferenceEquals(_textMesh.Text, CurrentText) || _textMesh.Text == CurrentText)
            return;
        Show(_textMesh.Text);
        Refresh();
    }

    public void ForceRefresh() => Refresh();

    protected void Refresh()
    {
        if (
            _textMesh is not { } mesh
            || _textSizeCalculator is not { } measure
            || _cancelRefreshIfTextSizeIsZero && measure.Height == 0 && measure.Width == 0
        )
            return;
        if (Get<BoxShape>() is { } box)
        {
            var half = Owner.ActiveInScene
                ? box.Bounds.Extents
                : new Vector3(MathF.Abs(Transform.WorldScale.X * box.Size.X), MathF.Abs(Transform.WorldScale.Y * box.Size.Y)) * 0.5f;
            float width = 2 * half.X;
            float height = 2 * half.Y;
            string text = mesh.Text;
            string lines = LocalizedTextUtility.FormatMultiline(text, width, measure.GetTextWidth);
            if (IsMultiline)
            {
                mesh.Text = lines;
                while (height < measure.Height && mesh.CharacterSize > CharacterSizeMin)
                {
                    mesh.CharacterSize = MathF.Max(CharacterSizeMin, mesh.CharacterSize - MathF.Max(MultilineCharacterSizeStep, 0.001f));
                    mesh.Text = LocalizedTextUtility.FormatMultiline(text, width, measure.GetTextWidth);
                }
            }
            else
                mesh.Text = lines.Replace('\n', ' ');
            float drawn = measure.Width;
            if (drawn > 0 && width / drawn < 1)
                mesh.CharacterSize = MathF.Max(CharacterSizeMin, width / drawn * mesh.CharacterSize);
        }
        CurrentText = mesh.Text;
        OnTextRefreshed?.Invoke();
    }

    public void SetTextColor(Color color, bool useMaterialColor)
    {
        Initialize();
        TextColor = color;
        // The colour of the letters and of their material is the same thing here.
        _textMesh?.Color = color;
    }
}
