using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Configurations.Json;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Ratings;

/// <summary>When the game asks for an opinion, and where it can be given.</summary>
public sealed class RateThisAppConfiguration : FilterableConfiguration
{
    public static class Keys
    {
        public const string URL = "Url";
        public const string ShowToPaid = "ShowToPaid";
        public const string MinLoopsSession = "MinLoopsSession";
        public const string MinLoopsLifetime = "MinLoopsLifetime";
        public const string MaxPerSession = "MaxPerSession";
        public const string ShowRatingsPopup = "ShowRatingsPopup";
        public const string ShowRatingsPopupOnceLifetime = "ShowRatingsPopupOnceLifetime";
    }

    public static class Defaults
    {
        public const bool ShowToPaid = true;
        public const int MinLoopsSession = 1;
        public const int MinLoopsLifetime = 5;
        public const int MaxPerSession = 1;
        public const bool ShowRatingsPopup = false;
        public const bool ShowRatingsPopupOnceLifetime = true;
    }

    readonly PlatformSpecificUrl _url = new();

    public override string Key => "RateThisApp";
    protected internal override bool IsCacheEnabled => false;
    public string Url => GetBaseUri(_url);

    /// <summary>Whether the game asks at all.</summary>
    public bool ShowToPaid { get; private set; }

    /// <summary>A loop is a dish that was cooked and eaten.</summary>
    public int MinLoopsSession { get; private set; }
    public int MinLoopsLifetime { get; private set; }
    public int MaxPerSession { get; private set; }

    /// <summary>The first question is the one with the two faces.</summary>
    public bool ShowRatingsPopup { get; private set; }
    public bool ShowRatingsPopupOnceLifetime { get; private set; }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Load();
    }

    protected override void LoadFromJsonFile(JsonFile document)
    {
        if (document == null)
            return;
        var values = document.Values;
        if (values[Keys.URL] is Hashtable addresses)
            _url.Load(addresses);
        ShowToPaid = values.GetValue(Keys.ShowToPaid, Defaults.ShowToPaid);
        MinLoopsSession = values.GetValue(Keys.MinLoopsSession, Defaults.MinLoopsSession);
        MinLoopsLifetime = values.GetValue(Keys.MinLoopsLifetime, Defaults.MinLoopsLifetime);
        MaxPerSession = values.GetValue(Keys.MaxPerSession, Defaults.MaxPerSession);
        ShowRatingsPopup = values.GetValue(Keys.ShowRatingsPopup, Defaults.ShowRatingsPopup);
        ShowRatingsPopupOnceLifetime = values.GetValue(Keys.ShowRatingsPopupOnceLifetime, Defaults.ShowRatingsPopupOnceLifetime);
    }

    /// <summary>Without its query and placeholders: the shop adds its own.</summary>
    public static string GetBaseUri(UrlMap url)
    {
        string address = url.Url;
        foreach (char end in "?{")
            if (address.IndexOf(end) is > 0 and var at)
                address = address[..at];
        return address;
    }
}
