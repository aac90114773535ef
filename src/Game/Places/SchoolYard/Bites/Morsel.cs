namespace Corvel.QZB;

/// <summary>Marks a part of a dish that is eaten by itself, though others touch it.</summary>
public class Morsel : Component;
