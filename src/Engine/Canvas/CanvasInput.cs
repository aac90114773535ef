namespace Corvel.Engine;

static class CanvasInput { public static void Advance() { } }
