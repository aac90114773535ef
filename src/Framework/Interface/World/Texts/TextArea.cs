using System.Globalization;

namespace Corvel.UI.Components.Text;

/// <summary>A paragraph set word by word: "@" makes a word bold, "^" indents, "/" breaks the line, "#" and a digit is a picture.</summary>
public class TextArea : Component
{
    const int IndentSpaces = 4;

    public string DefaultText = "";
    public float CharacterSize = 1;
    public Color LetterColor = Color.Black;
    public float LineHeight = 50;
    public bool UseMultipleSpaces;
    public Color TextColor = Color.Black;
    public Vector3 BoldTextOffset;
    public List<SceneObject> TextObjects = [];
    public bool ShouldAlignCenter;
    public float TextObjectOffsetY;
    public Shader? ClippingTextMeshShader;
    public Shader? ClippingImageShader;
    public Transform? ClippingShaderTop;
    public Transform? ClippingShaderBottom;
    public SceneText? NormalTextPrefab;
    public SceneText? BoldTextPrefab;
    public BoxShape? TextBounds;
    protected const char BoldMark = '@';
    protected string Text = "";
    protected List<string> Words = [];
    protected List<SceneObject> TextMeshes = [];
    protected int LineCount;
    protected float WordSpacing = 1;
    readonly List<SceneObject> _lines = [];

    float HalfWidth => TextBounds == null ? 0 : TextBounds.Bounds.Extents.X;

    static float WidthOf(SceneText text) => 2 * text.Bounds.Extents.X;

    protected override void OnWake()
    {
        if (Get<SceneText>() is { } own)
            DestroyNow(own);
        if (Get<MeshPainter>() is { } painter)
            DestroyNow(painter);
        if (NormalTextPrefab != null)
        {
            var probe = Copy(NormalTextPrefab!.Owner, Transform).Get<SceneText>()!;
            probe.Text = "a";
            float one = WidthOf(probe);
            probe.Text = "a a";
            WordSpacing = WidthOf(probe) - 2 * one;
            DestroyNow(probe.Owner);
        }
        LoadDefaultText();
        Build();
    }

    void Resize()
    {
        if (Get<BoxShape>() is not { } box)
            return;
        float half = GetFlowTextHeight() / 2;
        box.Size = new Vector3(2 * HalfWidth, 2 * half, box.Size.Z);
        box.Center = box.Center with { Y = LineHeight - half };
    }

    protected virtual string ParseAndReplaceText(string text) => text;

    public virtual void LoadDefaultText() => Text = DefaultText;

    protected virtual float GetLineBreakIndentation() => 0;

    protected virtual bool TakeBoldMark(ref string word)
    {
        bool isBold = word.StartsWith(BoldMark);
        if (isBold)
            word = word[1..];
        return isBold;
    }

    public void SetText(string text)
    {
        Text = text;
        Build();
    }

    public float GetFlowTextHeight() => LineHeight * (LineCount + 1);

    SceneObject NewLine(int index)
    {
        var line = new SceneObject("Line" + index.ToString(CultureInfo.InvariantCulture), Owner);
        line.Transform.LocalPosition = new Vector3(-HalfWidth, 0);
        _lines.Add(line);
        return line;
    }

    public virtual void Build()
    {
        Text = ParseAndReplaceText(Text);
        Words = [.. Text.Split(' ', '\n')];
        foreach (var picture in TextObjects)
            if (picture != null && _lines.Contains(picture.Parent!))
                picture.MoveUnder(Owner);
        foreach (var line in _lines)
            Destroy(line);
        _lines.Clear();
        TextMeshes = [];
        int k = 0;
        float indent = 0;
        float cursor = 0;
        var current = NewLine(0);
        LineCount = 1;

        void Break(float indentation)
        {
            LineCount++;
            current = NewLine(--k);
            indent = indentation;
            cursor = 0;
        }

        foreach (string part in Words)
        {
            string word = part;
            if (word.StartsWith('/'))
            {
                Break(0);
                continue;
            }
            if (word.StartsWith('^'))
            {
                word = word[1..];
                indent = IndentSpaces * WordSpacing;
            }
            if (word.StartsWith('#') && FindPicture(word) is { } picture)
            {
                float half = picture.GetInChildren<Renderer>(true)?.Bounds.Extents.X ?? 0;
                picture.MoveUnder(current, keepWorld: false);
                picture.Transform.LocalPosition = new Vector3(indent + cursor + half, LineHeight * k + TextObjectOffsetY);
                ClipPicture(picture);
                cursor += WordSpacing + 2 * half;
                continue;
            }
            bool isBold = TakeBoldMark(ref word);
            if ((isBold ? BoldTextPrefab : NormalTextPrefab) is not { IsDestroyed: false } template)
                continue;
            var text = Copy(template.Owner, current.Transform).Get<SceneText>()!;
            var at = text.Transform;
            text.Color = LetterColor;
            text.Text = word;
            at.LocalScale = new Vector3(CharacterSize, CharacterSize, CharacterSize);
            at.LocalPosition = new Vector3(cursor + indent, LineHeight * k);
            float width = WidthOf(text);
            cursor += WordSpacing + width;
            if (indent + cursor > 2 * HalfWidth)
            {
                Break(GetLineBreakIndentation());
                text.Owner.MoveUnder(current, keepWorld: false);
                at.LocalPosition = new Vector3(indent, LineHeight * k);
                cursor = WordSpacing + width;
            }
            if (isBold)
            {
                at.LocalPosition += BoldTextOffset;
                cursor += BoldTextOffset.X;
            }
            ClipWord(text);
            TextMeshes.Add(text.Owner);
        }
        if (ShouldAlignCenter)
            CenterLines();
        Resize();
    }

    SceneObject? FindPicture(string word)
    {
        int number = word.Length > 1 && char.IsAsciiDigit(word[1]) ? word[1] - '0' : -1;
        if (number >= 0 && number < TextObjects.Count && TextObjects[number] != null)
            return TextObjects[number];
        Log.Warning($"There is no picture for '{word}'.", this);
        return null;
    }

    void Limit(Material material)
    {
        if (ClippingShaderTop != null)
            material.SetFloat("_PositionTop", ClippingShaderTop.Position.Y);
        if (ClippingShaderBottom != null)
            material.SetFloat("_PositionBottom", ClippingShaderBottom.Position.Y);
    }

    void ClipWord(SceneText text)
    {
        if (ClippingTextMeshShader is null || text.OwnMaterial is not { } material)
            return;
        var color = material.Color;
        material.Shader = ClippingTextMeshShader;
        material.Color = color;
        Limit(material);
    }

    void ClipPicture(SceneObject picture)
    {
        if (ClippingImageShader is null)
            return;
        foreach (var painter in picture.GetAllInChildren<Renderer>(true))
            if (painter.OwnMaterial is { } material)
            {
                material.Shader = ClippingImageShader;
                Limit(material);
            }
    }

    void CenterLines()
    {
        float middle = Transform.Position.X;
        foreach (var line in _lines)
        {
            float left = float.MaxValue;
            float right = float.MinValue;
            foreach (var painter in line.GetAllInChildren<Renderer>(true))
            {
                left = MathF.Min(left, painter.Bounds.Min.X);
                right = MathF.Max(right, painter.Bounds.Max.X);
            }
            if (right >= left)
                line.Transform.Position += new Vector3(middle - (left + right) / 2, 0);
        }
    }
}

/// <summary>A paragraph of the player's language.</summary>
public class LocalizedTextArea : TextArea
{
    public string LocalizedKey = "";

    public override void LoadDefaultText()
    {
        Text = LocalizedTextUtility.GetLocalizedText(LocalizedKey, LocalizedKey);
        if (Text.Length > 0)
            return;
        Text = DefaultText;
        Log.Info(
            $"LocalizedTextArea, LoadDefaultText: \"{Name}\", invalid key \"{LocalizedKey}\", using default text string: \"{DefaultText}\""
        );
    }
}
