using System.Globalization;
using LocationEntry = Corvel.CorvelNetwork.CorvelNetworkHubButtonConfig.LocationEntry;
using Status = Corvel.CorvelNetwork.CorvelNetworkHubButtonService.CorvelNetworkHubButtonStatus;

namespace Corvel.CorvelNetwork;

/// <summary>Makes the button from the template of its place and its way of changing icons.</summary>
public sealed partial class CorvelNetworkHubButtonManager
{
    public const string DefaultButtonPrefabPath = "Prefabs/CorvelNetworkHubButton/{0}{1}";
    const string Tag = "CorvelNetworkHubButtonManager";

    enum AnimationType
    {
        Simple,
        Complex,
    }

    CorvelNetworkHubButton? _button;
    SceneObject? _buttonObject;

    /// <summary>Of the place, chosen once for each visit.</summary>
    string _templatePath = "";
    int _animationIndex;

    /// <summary>Hears of all buttons that are made later.</summary>
    public event Action<Status>? CorvelNetworkHubButtonStatusChanged;

    public static string CurrentButtonAnimationName { get; private set; } = "Unknown";
    public float CorvelNetworkHubButtonWidth { get; private set; }
    public bool IsCorvelNetworkHubButtonVisible => _button is { IsDoomed: false, IsVisible: true };

    void ShowButton()
    {
        if (!Initialized || _locationCache.Length == 0 || Configuration?.Locations is null)
            return;
        _locationEntry = Configuration.FindLocation(_locationCache) ?? _locationEntry;
        if (!ShouldShow(_locationEntry) || !IsInternetReachable)
            return;
        if (_templatePath.Length == 0)
        {
            CurrentButtonAnimationName = ChooseAnimation();
            if (CurrentButtonAnimationName.Length == 0)
            {
                Zizorada.LogError(Tag, "Button Animation is not set");
                return;
            }
            _templatePath = string.Format(
                CultureInfo.InvariantCulture,
                DefaultButtonPrefabPath,
                _locationCache,
                CurrentButtonAnimationName
            );
        }
        if (_button is { IsDoomed: false, Button.IsEnabled: false } disabled)
        {
            disabled.SetCurrentStatus(Status.IN_ACTIVE);
            disabled.HideImmediately();
            return;
        }
        if (_button is not { IsDoomed: false })
            CreateButton();
        _button?.ShowButton();
    }

    // ---- the way of changing icons ----

    /// <summary>The place's kinds in turn. None draws anything of its own yet: all choose among the simple ones.</summary>
    string ChooseAnimation()
    {
        var kinds = _locationEntry.ButtonTypes;
        if (_animationIndex >= kinds.Count)
            _animationIndex = 0;
        return Enum.TryParse(kinds[_animationIndex++], out AnimationType kind) && Enum.IsDefined(kind) ? GetRandomSimpleAnimation() : "";
    }

    /// <summary>Each once, by chance, before any comes again.</summary>
    string GetRandomSimpleAnimation()
    {
        var all = Configuration!.SimpleAnimations;
        if (all.Count == 0)
            return "";
        if (all.TrueForAll(animation => animation.IsUsed))
            all.ForEach(animation => animation.IsUsed = false);
        var waiting = all.FindAll(animation => !animation.IsUsed);
        var chosen = waiting[System.Random.Shared.Next(waiting.Count)];
        chosen.IsUsed = true;
        return chosen.Name;
    }

    // ---- the object ----

    void CreateButton()
    {
        string shared = string.Format(CultureInfo.InvariantCulture, DefaultButtonPrefabPath, "", CurrentButtonAnimationName);
        if ((Assets.ByPath<SceneObject>(_templatePath) ?? Assets.ByPath<SceneObject>(shared)) is not { } template)
        {
            Zizorada.LogError(Tag, $"Failed to create CorvelNetworkHubButton button prefab ({shared}).");
            return;
        }
        _buttonObject = Copy(template, _parentObject.Live ?? Transform);
        _button = _buttonObject.GetInChildren<CorvelNetworkHubButton>(true);
        if (_button is null)
        {
            Zizorada.LogError(Tag, $"Failed to create CorvelNetworkHubButton button prefab ({_templatePath}).");
            DestroyButton();
            return;
        }
        _button.StatusChanged = CorvelNetworkHubButtonStatusChanged;
        _button.InitializeButton(_locationEntry, _locationCache);
        CorvelNetworkHubButtonWidth = _button.ButtonColliderWidth;
    }

    void DestroyButton()
    {
        if (_button is { IsDoomed: false })
            _button.Hide();
        if (_buttonObject is not null)
        {
            Destroy(_buttonObject);
            Assets.ReleaseUnused();
        }
        _buttonObject = null;
        _button = null;
    }
}
