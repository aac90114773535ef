namespace Corvel.Advertising;

public static class AdExtensions
{
    /// <summary>A type that no service knows is a fault of the document.</summary>
    public static AdConfig.AdType AdType(this AdConfig.AdEntry entry) =>
        Enum.TryParse(entry.Type, out AdConfig.AdType type) && Enum.IsDefined(type)
            ? type
            : throw new ArgumentException($"\"{entry.Type}\" at \"{entry.Location}\" is no type of promotion.", nameof(entry));

    public static double TruncateDouble(this double value) => Math.Truncate(value);
}
