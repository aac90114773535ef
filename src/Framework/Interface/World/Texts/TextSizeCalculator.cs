using System.Globalization;

namespace Corvel.UI.Components.Text;

/// <summary>The drawn width of words on a certain text, sign by sign.</summary>
public class TextSizeCalculator
{
    readonly SceneText _textMesh;
    readonly Dictionary<char, float> _characterDict = [];
    bool _ignore;

    public TextSizeCalculator(SceneText textMesh)
    {
        _textMesh = textMesh;
        MeasureBasics();
    }

    public float Width => 2 * _textMesh.Bounds.Extents.X;
    public float Height => 2 * _textMesh.Bounds.Extents.Y;

    float WidthOf(string text)
    {
        _textMesh.Text = text;
        return Width;
    }

    void MeasureBasics()
    {
        string shown = _textMesh.Text;
        float one = WidthOf("a");
        float two = WidthOf("a a");
        _characterDict[' '] = two - 2 * one;
        _characterDict['a'] = one;
        _textMesh.Text = shown;
    }

    public void Reset()
    {
        _characterDict.Clear();
        MeasureBasics();
    }

    public float GetTextWidth(string text)
    {
        Reset();
        string shown = _textMesh.Text;
        float widest = 0;
        float line = 0;
        foreach (char c in text)
        {
            if (c == '\n')
            {
                widest = MathF.Max(widest, line);
                line = 0;
            }
            else if (_characterDict.TryGetValue(c, out float known))
                line += known;
            else if (_textMesh.RichText && c == '<')
                _ignore = true;
            else if (_textMesh.RichText && c == '>')
                _ignore = false;
            else if (!_ignore)
                line += _characterDict[c] = WidthOf(c.ToString(CultureInfo.InvariantCulture));
        }
        _textMesh.Text = shown;
        return MathF.Max(widest, line);
    }
}
