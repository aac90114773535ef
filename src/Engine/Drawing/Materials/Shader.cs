namespace Corvel.Engine;

public enum PropertyKind
{
    Float,
    Int,
    Color,
    Vector,
    Matrix,
    Texture,
}

/// <summary>A property that a shader reads, with what it reads when a material sets none.</summary>
public sealed record ShaderProperty(string Name, PropertyKind Kind, Vector4 Default)
{
    public int Id { get; } = Shaders.Property(Name);

    /// <summary>A layer that shows nothing until its texture is set; else it would be white.</summary>
    internal bool IsClearWhenUnset { get; init; }

    public static ShaderProperty Number(string name, float value = 0) => new(name, PropertyKind.Float, new Vector4(value, 0));

    public static ShaderProperty Vector(string name, Vector4 value = default) => new(name, PropertyKind.Vector, value);

    public static ShaderProperty Tone(string name, Color value) => new(name, PropertyKind.Color, value);

    public static ShaderProperty Picture(string name) => new(name, PropertyKind.Texture, new Vector4(1, 1, 0, 0));

    /// <inheritdoc cref="IsClearWhenUnset"/>
    public static ShaderProperty Overlay(string name) => Picture(name) with { IsClearWhenUnset = true };
}

/// <summary>A named way of drawing. One source serves all; each is compiled with what it needs of it.</summary>
public sealed class Shader : Asset
{
    internal readonly string Code; // of the fragment: changes "c", the premultiplied colour
    internal readonly int Number;
    internal readonly ShaderProperty[] Properties;

    internal Shader(int number, string name, string code, params ShaderProperty[] properties)
    {
        Number = number;
        Name = name;
        Code = code;
        Properties = properties;
        HasThreeColors = Array.Exists(properties, p => p.Name is "_BaseColor" or "_GrayscaleBaseColor");
        ReadsMainPlace = code.Contains("_MainTex_ST");
        IsPlain = properties.Length == 0 && code.Length == 0;
    }

    internal bool IsPlain { get; }

    /// <summary>Shows less of the picture than the plain one, by places in the world: where that is empty there is nothing either.</summary>
    internal bool OnlyTakesAway { get; init; }

    /// <summary>Colours of its own for the three tones of tinted greys.</summary>
    internal bool HasThreeColors { get; }

    /// <summary>Draws greys as they are until a keyword asks for tones.</summary>
    internal bool NeedsGreysKeyword { get; init; }

    /// <summary>Looks the main picture up at places of its own, not only at those of the corners.</summary>
    internal bool ReadsMainPlace { get; }

    public bool Has(string property) => Has(Shaders.Property(property));

    public bool Has(int property) =>
        property == Shaders.MainTex
        || property == Shaders.Color
        || property == Shaders.SrcBlend
        || property == Shaders.DstBlend
        || Find(property) is not null;

    internal ShaderProperty? Find(int id)
    {
        foreach (var p in Properties)
            if (p.Id == id)
                return p;
        return null;
    }

    protected internal override Asset Duplicate() => this;
}
