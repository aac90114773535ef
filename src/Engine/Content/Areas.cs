namespace Corvel.Engine;

/// <summary>The areas that know kinds of resources.</summary>
static class Areas
{
    public static void Register()
    {
    }
}
