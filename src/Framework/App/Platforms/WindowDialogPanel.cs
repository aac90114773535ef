namespace Corvel.Platforms;

/// <summary>Draws a dialog with a camera of its own and takes its touches.</summary>
public sealed class WindowDialogPanel : Component
{
    static readonly Area s_place = new(-320, -180, 640, 360);
    static readonly Color s_shade = new(0.15f, 0.1f, 0.2f, 0.75f);
    static readonly Color s_paper = new(1, 0.97f, 0.9f);
    static readonly Color s_button = new(0.42f, 0.7f, 0.35f);
    static readonly Color s_ink = new(0.3f, 0.2f, 0.25f);
    readonly List<(Area Area, int Index)> _areas = [];
    Action<int>? _pressed;
    Action? _cancelled;
    int _layer;

    public IReadOnlyList<(Area Area, int Index)> ButtonAreas => _areas;

    public void Show(string title, string message, NativeDialogButton[] buttons, Action<int> pressed, Action? cancelled)
    {
        _pressed = pressed;
        _cancelled = cancelled;
        _layer = 31;
        var camera = Owner.Add<Camera>();
        (camera.Depth, camera.Clear, camera.Mask) = (1000, ClearMode.DepthOnly, new LayerMask(1 << _layer));
        Transform.Position = new Vector3(0, 0, -100);
        AddPlate(new Area(-Window.Width / 2f, -Window.Height / 2f, Window.Width, Window.Height), s_shade, 9);
        AddPlate(s_place, s_paper, 8);
        AddText(title, new Area(-290, 90, 580, 70), 40, s_ink);
        AddText(message, new Area(-290, -90, 580, 170), 28, s_ink);
        for (int i = 0; i < buttons.Length; i++)
        {
            var area = new Area((i - buttons.Length / 2f) * 200 + 10, -160, 180, 64);
            AddPlate(area, s_button, 7);
            AddText(buttons[i].Text!, area, 30, Color.White);
            _areas.Add((area, buttons[i].Index));
        }
    }

    SceneObject Part(string name, float depth)
    {
        var part = new SceneObject(name, Owner) { Layer = _layer };
        part.Transform.LocalPosition = new Vector3(0, 0, 100 + depth);
        return part;
    }

    void AddPlate(Area area, Color color, float depth)
    {
        var part = Part("Plate", depth);
        part.Transform.LocalPosition += (Vector3)area.Center;
        var mesh = Mesh.Quad(area.Width, area.Height);
        mesh.Fill(color);
        part.Add<MeshHolder>().Mesh = mesh;
        part.Add<MeshPainter>().SharedMaterial = new Material { MainTexture = Texture.White };
    }

    void AddText(string text, Area area, int size, Color color)
    {
        var part = Part("Text", 5);
        part.Transform.LocalPosition += (Vector3)area.Center;
        var words = part.Add<SceneText>();
        words.FontSize = size;
        words.Color = color;
        words.Anchor = TextAnchor.MiddleCenter;
        words.Text = words.Font is { } font ? Wrap(text, font, size, area.Width) : text;
    }

    static string Wrap(string text, Font font, float size, float width)
    {
        var wrapped = new System.Text.StringBuilder();
        float x = 0;
        foreach (string word in text.Split(' '))
        {
            float length = word.Sum(c => font.WidthOf(c, size));
            bool breaks = x > 0 && x + length > width;
            if (wrapped.Length > 0)
                wrapped.Append(breaks ? '\n' : ' ');
            wrapped.Append(word);
            x = (breaks ? 0 : x) + length + font.WidthOf(' ', size);
        }
        return wrapped.ToString();
    }

    protected override void OnFrame()
    {
        foreach (var finger in Inputs.Fingers)
        {
            if (finger.Phase != FingerPhase.Ended)
                continue;
            var at = finger.Position - new Vector2(Window.Width / 2f, Window.Height / 2f);
            foreach (var (area, index) in _areas)
                if (area.Contains(at))
                {
                    _pressed?.Invoke(index);
                    return;
                }
            if (_cancelled is not null && _areas.Count > 0 && !s_place.Contains(at)) // without a button only the game takes it away
            {
                _cancelled();
                return;
            }
        }
    }
}
