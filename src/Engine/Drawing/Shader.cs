namespace Corvel.Engine;

public enum PropertyKind { Float, Int, Color, Vector, Matrix, Texture }

/// <summary>A property that a shader reads, with what it reads when a material sets none.</summary>
public sealed record ShaderProperty(string Name, PropertyKind Kind, Vector4 Default)
{
    public int Id { get; } = Shaders.Property(Name);
}

/// <summary>A named way of drawing. One source serves all; each compiles once, with what it needs of it.</summary>
public sealed class Shader : Asset
{
    internal readonly string Code;      // of the fragment: changes "c", the premultiplied colour
    internal readonly string Defines;
    internal readonly int Number;
    internal readonly ShaderProperty[] Properties;
    /// <summary>Three colours of its own for tinted greys.</summary>
    internal readonly bool HasThreeColors;

    internal Shader(int number, string name, string code, string defines, bool hasThreeColors, params ShaderProperty[] properties)
    {
        (Number, Name, Code, Defines, HasThreeColors, Properties) = (number, name, code, defines, hasThreeColors, properties);
        IsPlain = properties.Length == 0 && code.Length == 0;
    }

    internal bool IsPlain { get; }

    public bool Has(string property) => Has(Shaders.Property(property));
    public bool Has(int property) => property == Shaders.MainTex || property == Shaders.Color || property == Shaders.SrcBlend || property == Shaders.DstBlend || Find(property) is not null;

    internal ShaderProperty? Find(int id)
    {
        foreach (var p in Properties) if (p.Id == id) return p;
        return null;
    }

    protected internal override Asset Duplicate() => this;
}
