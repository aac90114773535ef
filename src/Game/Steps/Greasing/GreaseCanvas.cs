namespace Corvel.QZB.Steps.Grease;

/// <summary>The canvas of a mould that is being buttered.</summary>
public class GreaseCanvas : RevealingCanvas;
