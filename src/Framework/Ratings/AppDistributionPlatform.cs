using System.Text;
using Corvel.WebViews;

namespace Corvel.Ratings;

/// <summary>The shop that the game comes from: its page of the game, and its way to a rating.</summary>
public abstract class AppDistributionPlatform
{
    public string BaseProductPageUri { get; protected init; } = "";

    public static AppDistributionPlatform Create(RateThisAppConfiguration? config) =>
        config == null ? throw new ArgumentNullException(nameof(config)) : new GooglePlay { BaseProductPageUri = config.Url };

    public static void ShowPrompt() => new RateThisAppDialogBuilder().Show();

    public abstract void OpenProductPage(string appIdentifier, Dictionary<string, string>? parameters);
    public abstract void TriggerRating();

    protected static void Open(string address)
    {
        if (GamePages.Has(address))
            NativeWebViewManager.NativeWebViewShowView(address);
        else
            Browser.Open(address);
    }

    protected void OpenProductPage(string key, string appIdentifier, Dictionary<string, string>? parameters)
    {
        ArgumentNullException.ThrowIfNull(appIdentifier);
        parameters ??= new(StringComparer.OrdinalIgnoreCase);
        parameters[key] = appIdentifier;
        Open(BaseProductPageUri + ToQueryString(parameters));
    }

    public static string? ToQueryString(IDictionary<string, string>? parameters)
    {
        if (parameters is null)
            return null;
        var text = new StringBuilder();
        foreach (var (key, value) in parameters)
            text.Append(text.Length == 0 ? "?" : "&").Append(key).Append('=').Append(value);
        return text.ToString().TrimEnd('&');
    }
}
