namespace Corvel.Engine;

/// <summary>What the driver tells of the card.</summary>
/// <param name="ShaderLevel">The newest shading language it takes; 330 is 3.30.</param>
/// <param name="Memory">In MB; 0 when it does not tell.</param>
public readonly record struct GraphicsFacts(
    string Name,
    string Type = "",
    string Vendor = "",
    string Version = "",
    int ShaderLevel = 0,
    int Memory = 0
);
