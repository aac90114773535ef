using System.Xml.Linq;

namespace Corvel.Engine;

public enum BlendFactor
{
    Zero,
    One,
    SrcAlpha,
    OneMinusSrcAlpha,
    DstAlpha,
    OneMinusDstAlpha,
    SrcColor,
    OneMinusSrcColor,
    DstColor,
    OneMinusDstColor,
}

/// <summary>A shader with values. Materials that differ only in "_Color" and in the place of the main texture draw together.</summary>
public sealed class Material : Asset
{
    internal struct Value
    {
        public int Id;
        public Vector4 Vector;
        public Matrix? Matrix;
        public Texture? Texture;
    }

    internal readonly List<Renderer> Users = [];

    /// <summary>The renderer whose own copy it is.</summary>
    internal Renderer? MadeFor { get; init; }
    internal Value[] Values = [];
    internal uint Version;

    /// <summary>The program that draws it: a shader compiled for what this material needs of it.</summary>
    internal int Program { get; private set; }
    Shader shader;
    Texture? main;
    bool isTinted;
    Color color = Color.White;
    Vector2 scale = Vector2.One;
    Vector2 offset;
    readonly HashSet<string> keywords = [];

    const string GreysKeyword = "USE_GRAYSCALE_COLORING";

    public Material(Shader shader)
    {
        this.shader = shader;
        ChooseProgram();
    }

    public Material()
        : this(Shaders.Plain) { }

    public Material(Material other)
        : this(other.shader)
    {
        Name = other.Name;
        Take(other);
        keywords.UnionWith(other.keywords);
        ChooseProgram();
    }

    void ChooseProgram()
    {
        Shaders.Features features = 0;
        if (
            isTinted
            || main is { IsTinted: true }
            || shader.HasThreeColors && (!shader.NeedsGreysKeyword || keywords.Contains(GreysKeyword))
        )
            features |= Shaders.Features.Greys;
        if (Place(Shaders.SrcTex) is >= 0 and var at && Values[at].Texture is { IsTinted: true })
            features |= Shaders.Features.SourceGreys;
        Program = Shaders.ProgramOf(shader, features);
    }

    public Shader Shader
    {
        get => shader;
        set
        {
            if (value == null || ReferenceEquals(value, shader))
                return;
            shader = value; // values stay, by name
            ChooseProgram();
            Changed();
        }
    }

    /// <summary>Its picture is drawn in greys that stand for three tones; the build marks materials of atlases, and textures of their own. The mark outlives a change of the shader.</summary>
    public bool IsTinted
    {
        get => isTinted;
        set
        {
            if (isTinted == value)
                return;
            isTinted = value;
            ChooseProgram();
            Changed();
        }
    }
    public int SrcBlend { get; private set; } = (int)BlendFactor.One;
    public int DstBlend { get; private set; } = (int)BlendFactor.OneMinusSrcAlpha;

    /// <summary>"_Color"</summary>
    public Color Color
    {
        get => color;
        set
        {
            color = value;
            Changed();
        }
    }

    /// <summary>"_MainTex"</summary>
    public Texture? MainTexture
    {
        get => main is { IsDestroyed: false } ? main : null;
        set
        {
            main = value;
            if (Users.Count > 0)
                value?.ReadAhead();
            ChooseProgram();
            Changed();
        }
    }
    public Vector2 MainScale
    {
        get => scale;
        set
        {
            scale = value;
            Changed();
        }
    }
    public Vector2 MainOffset
    {
        get => offset;
        set
        {
            offset = value;
            Changed();
        }
    }

    public bool Has(string property) => shader.Has(property);

    public bool Has(int property) => shader.Has(property);

    // --- values by property

    int Place(int id)
    {
        for (int i = 0; i < Values.Length; i++)
            if (Values[i].Id == id)
                return i;
        return -1;
    }

    ref Value Own(int id)
    {
        int at = Place(id);
        if (at < 0)
        {
            at = Values.Length;
            Array.Resize(ref Values, at + 1);
            Values[at] = new Value { Id = id, Vector = shader.Find(id)?.Default ?? default };
        }
        return ref Values[at];
    }

    public float GetFloat(string property) => GetFloat(Shaders.Property(property));

    public float GetFloat(int property) =>
        property == Shaders.SrcBlend ? SrcBlend
        : property == Shaders.DstBlend ? DstBlend
        : GetVector(property).X;

    public void SetFloat(string property, float value) => SetFloat(Shaders.Property(property), value);

    public void SetFloat(int property, float value)
    {
        if (property == Shaders.SrcBlend)
            SrcBlend = (int)value;
        else if (property == Shaders.DstBlend)
            DstBlend = (int)value;
        else
            Own(property).Vector.X = value;
        Changed();
    }

    public void SetInt(string property, int value) => SetFloat(property, value);

    public void SetInt(int property, int value) => SetFloat(property, value);

    public Color GetColor(string property) => GetColor(Shaders.Property(property));

    public Color GetColor(int property) => property == Shaders.Color ? color : (Color)GetVector(property);

    public void SetColor(string property, Color value) => SetColor(Shaders.Property(property), value);

    public void SetColor(int property, Color value) => SetVector(property, value);

    public Vector4 GetVector(string property) => GetVector(Shaders.Property(property));

    public Vector4 GetVector(int property)
    {
        if (property == Shaders.Color)
            return color;
        int at = Place(property);
        return at >= 0 ? Values[at].Vector : shader.Find(property)?.Default ?? default;
    }

    public void SetVector(string property, Vector4 value) => SetVector(Shaders.Property(property), value);

    public void SetVector(int property, Vector4 value)
    {
        if (property == Shaders.Color)
        {
            Color = value;
            return;
        }
        Own(property).Vector = value;
        Changed();
    }

    public Matrix GetMatrix(string property) => GetMatrix(Shaders.Property(property));

    public Matrix GetMatrix(int property) => Place(property) is >= 0 and var at ? Values[at].Matrix ?? Matrix.Identity : Matrix.Identity;

    public void SetMatrix(string property, in Matrix value) => SetMatrix(Shaders.Property(property), in value);

    public void SetMatrix(int property, in Matrix value)
    {
        Own(property).Matrix = value;
        Changed();
    }

    public Texture? GetTexture(string property) => GetTexture(Shaders.Property(property));

    public Texture? GetTexture(int property)
    {
        var found =
            property == Shaders.MainTex ? main
            : Place(property) is >= 0 and var at ? Values[at].Texture
            : null;
        return found is { IsDestroyed: false } ? found : null;
    }

    public void SetTexture(string property, Texture? value) => SetTexture(Shaders.Property(property), value);

    public void SetTexture(int property, Texture? value)
    {
        if (property == Shaders.MainTex)
        {
            MainTexture = value;
            return;
        }
        ref var own = ref Own(property);
        if (own.Vector.Equals(default))
            own.Vector = new Vector4(1, 1);
        own.Texture = value;
        if (Users.Count > 0)
            value?.ReadAhead();
        if (property == Shaders.SrcTex)
            ChooseProgram();
        Changed();
    }

    public Vector2 GetTextureScale(string property) => property == "_MainTex" ? scale : (Vector2)GetVector(property);

    public void SetTextureScale(string property, Vector2 value)
    {
        if (property == "_MainTex")
            MainScale = value;
        else
        {
            var v = GetVector(property);
            SetVector(property, new Vector4(value.X, value.Y, v.Z, v.W));
        }
    }

    public void SetTextureOffset(string property, Vector2 value)
    {
        if (property == "_MainTex")
            MainOffset = value;
        else
        {
            var v = GetVector(property);
            SetVector(property, new Vector4(v.X, v.Y, value.X, value.Y));
        }
    }

    public bool HasKeyword(string keyword) => keywords.Contains(keyword);

    public void SetKeyword(string keyword, bool on)
    {
        if (!(on ? keywords.Add(keyword) : keywords.Remove(keyword)))
            return;
        ChooseProgram();
        Changed();
    }

    bool LiesOver => SrcBlend == (int)BlendFactor.One && DstBlend == (int)BlendFactor.OneMinusSrcAlpha;

    /// <summary>Shows an empty canvas, so nothing.</summary>
    internal bool IsInvisible => main is TargetTexture { IsBlank: true } && LiesOver && (Program & 2) == 0;

    /// <summary>Hides all behind it wherever its colour is opaque.</summary>
    internal bool IsSolid => shader.IsPlain && main is { IsOpaque: true } && LiesOver;

    /// <summary>Shows nothing where its picture is empty. A plain one also hides all behind it where the picture is opaque.</summary>
    internal bool IsEmptyWithPicture =>
        (shader.IsPlain || shader.OnlyTakesAway) && main is { IsOpaque: false } and not TargetTexture && LiesOver;

    /// <summary>All values of another one, without a new object.</summary>
    internal void Take(Material other)
    {
        shader = other.shader;
        main = other.main;
        color = other.color;
        scale = other.scale;
        offset = other.offset;
        isTinted = other.isTinted;
        SrcBlend = other.SrcBlend;
        DstBlend = other.DstBlend;
        if (Values.Length != other.Values.Length)
            Values = new Value[other.Values.Length];
        other.Values.CopyTo(Values, 0);
        Program = other.Program;
        Version++;
    }

    internal void Enter(Renderer user)
    {
        Users.Add(user);
        main?.ReadAhead();
        foreach (ref readonly var v in Values.AsSpan())
            v.Texture?.ReadAhead();
    }

    internal void Leave(Renderer user)
    {
        int at = Users.IndexOf(user);
        if (at < 0)
            return;
        Users[at] = Users[^1];
        Users.RemoveAt(Users.Count - 1);
    }

    /// <summary>Renderers that show it are told; nothing is searched.</summary>
    internal void Changed()
    {
        Version++;
        for (int i = 0; i < Users.Count; i++)
            DrawOrder.Report(Users[i].Slot, DrawOrder.News.Looks);
    }

    internal bool DrawsWith(Material other) =>
        ReferenceEquals(other, this)
        || Program == other.Program
            && ReferenceEquals(main, other.main)
            && SrcBlend == other.SrcBlend
            && DstBlend == other.DstBlend
            && (shader.IsPlain || SameValues(other));

    bool SameValues(Material other)
    {
        if (shader.ReadsMainPlace && (scale != other.scale || offset != other.offset))
            return false;
        foreach (var p in shader.Properties)
        {
            int a = Place(p.Id);
            int b = other.Place(p.Id);
            Value x = a < 0 ? new Value { Vector = p.Default } : Values[a];
            Value y = b < 0 ? new Value { Vector = p.Default } : other.Values[b];
            if (
                !x.Vector.Equals(y.Vector)
                || !ReferenceEquals(x.Texture, y.Texture)
                || x.Matrix is { } m && !(y.Matrix is { } n && m.Equals(n))
                || x.Matrix is null != y.Matrix is null
            )
                return false;
        }
        return true;
    }

    protected internal override Asset Duplicate() => new Material(this);

    internal static Material? FromFile(AssetFile file)
    {
        if (Documents.Parse(file.File, file.ReadText()) is not { } e)
            return null;
        string name = (string?)e.Attribute("shader") ?? Shaders.Plain.Name;
        var shader = Shaders.ByName(name);
        if (shader is null)
            Faults.Report(file.File, e.Attribute("shader"), $"there is no shader '{name}'");
        var made = new Material(shader ?? Shaders.Plain);
        foreach (var a in e.Attributes())
            made.Read(file.File, a);
        return made;
    }

    void Read(string file, XAttribute a)
    {
        string name = a.Name.LocalName;
        string part = "";
        if (name is "shader")
            return;
        if (name is "tinted")
        {
            IsTinted = a.Value == "true";
            return;
        }
        if (name is "keywords")
        {
            foreach (string k in a.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                SetKeyword(k, true);
            return;
        }
        if (name.IndexOf('.') is > 0 and var dot)
            (name, part) = (name[..dot], name[dot..]);
        if (!Has(name))
        {
            Faults.Report(file, a, $"the shader '{shader.Name}' has no property '{name}'");
            return;
        }
        bool isTexture = name == "_MainTex" || shader.Find(Shaders.Property(name))?.Kind == PropertyKind.Texture;
        if (isTexture && part.Length == 0)
        {
            if (Assets.ByPath<Texture>(a.Value) is { } texture)
                SetTexture(name, texture);
            else
                Faults.Report(file, a, $"there is no texture '{a.Value}'");
            return;
        }
        Span<float> f = stackalloc float[4];
        f.Clear();
        f[3] = name.EndsWith("Color") ? 1 : 0;
        if (a.Value.StartsWith('#') && Color.TryParse(a.Value, out var c))
            SetColor(name, c);
        else if (!FieldValue.TryFloats(a.Value, f, out int count))
            Faults.Report(file, a, $"'{a.Value}' are no numbers");
        else if (part == ".scale")
            SetTextureScale(name, new Vector2(f[0], f[1]));
        else if (part == ".offset")
            SetTextureOffset(name, new Vector2(f[0], f[1]));
        else if (count == 1)
            SetFloat(name, f[0]);
        else
            SetVector(name, new Vector4(f[0], f[1], f[2], f[3]));
    }
}
