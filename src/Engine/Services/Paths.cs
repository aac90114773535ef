namespace Corvel.Engine;

public static class Paths
{
    public static string Data { get; private set; } = "";
    public static void Use(string data) => Data = data;
}
