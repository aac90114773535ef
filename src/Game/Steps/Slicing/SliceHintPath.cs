namespace Corvel.QZB;

/// <summary>The way of the arrow that shows a cut: its children, in order.</summary>
public class SliceHintPath : Component;
