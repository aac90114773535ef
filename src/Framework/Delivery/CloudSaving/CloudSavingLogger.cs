/*
 * Passes messages on only while DisplayLogs is true; it starts false, and OnConfigurationUpdated
 * sets it from the configuration.
 */
namespace Corvel.Saving.Cloud;

/// <summary>Quiet unless the configuration asks for details.</summary>
public sealed class CloudSavingLogger(string zizoradaTag = "CloudSaving")
{
    readonly string _zizoradaTag = zizoradaTag;

    public bool DisplayLogs { get; set; }

    public void Log(string message)
    {
        if (DisplayLogs)
            Zizorada.Log(_zizoradaTag, message);
    }
}
