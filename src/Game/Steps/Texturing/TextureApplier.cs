namespace Corvel.QZB.Steps.ApplyTexture;

/// <summary>Dresses a dish in a pattern.</summary>
public class TextureApplier : Component
{
    [Authored]
    string _id = "";

    [Authored]
    string _property = "_MainTex";

    [Authored]
    List<Renderer> _renderers = [];

    /// <summary>The pattern repeats after so many units, however large the part is; 0 stretches it over each part.</summary>
    [Authored]
    float _patternSize;

    public event Action? Applied;
    public new string Id => _id;

    /// <summary>Whether the child has chosen a pattern.</summary>
    public bool IsChosen { get; private set; }

    public void Apply(Texture texture)
    {
        Dress(texture);
        IsChosen = true;
        Applied?.Invoke();
    }

    /// <summary>Who goes back to the patterns chooses anew.</summary>
    public void ForgetChoice() => IsChosen = false;

    /// <summary>In what it wears until the child chooses.</summary>
    public void Dress(Texture texture)
    {
        foreach (var painter in _renderers)
        {
            if (painter.OwnMaterial is not { } material)
                continue;
            material.SetTexture(_property, texture);
            if (_patternSize > 0)
                material.SetTextureScale(_property, (Vector2)painter.Transform.LocalScale / _patternSize);
        }
    }
}
