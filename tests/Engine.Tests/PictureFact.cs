/*
 * Skips tests that draw when no window can be opened: both attributes take their Skip text from
 * one shared attempt, and null lets the test run.
 */
namespace Corvel.Engine.Tests;

/// <summary>A test that needs OpenGL, in software or on a card.</summary>
sealed class PictureFactAttribute : FactAttribute
{
    public PictureFactAttribute() => Skip = OpenGl.Missing;
}

sealed class PictureTheoryAttribute : TheoryAttribute
{
    public PictureTheoryAttribute() => Skip = OpenGl.Missing;
}

static class OpenGl
{
    /// <summary>
    /// Tried once per test process, because a static field is initialised only once.
    /// </summary>
    public static readonly string? Missing = Try();

    static string? Try()
    {
        try
        {
            new GameWindow("Test", 64, 64, offscreen: true).Dispose();
        }
        catch (Exception e) when (e is NoWindowException or DllNotFoundException)
        {
            return "No picture can be drawn here: " + e.Message;
        }
        return null;
    }
}
