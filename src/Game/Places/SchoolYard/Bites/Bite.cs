namespace Corvel.QZB;

/// <summary>What a mouth took: where, and its colours.</summary>
public readonly record struct Bite(Vector2 Place, IReadOnlyList<Color> Colors);
