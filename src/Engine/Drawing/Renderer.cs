namespace Corvel.Engine;

public abstract class Renderer : Component { }
