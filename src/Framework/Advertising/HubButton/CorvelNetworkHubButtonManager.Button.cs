/*
 * Makes, shows and destroys the button object. ShowCorvelNetworkHubButton is the way in: it checks
 * place, settings and network, draws an animation name, builds the template's path from place and
 * name, and replaces the object when it was made from another path. The path stays in
 * _prefabPathCache until the place is cleared, so further calls during a visit draw no new
 * animation. CreateCorvelNetworkHubButton reads the shared fields for path, parent, place and
 * settings, so these must be set before it runs.
 */
using System.Globalization;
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

    CorvelNetworkHubButton? _corvelNetworkHubButton;
    SceneObject? _corvelNetworkHubButtonObject;

    /// <summary>Of the place, chosen once for each visit.</summary>
    string _prefabPathCache = "";

    /// <summary>What the present button was made from.</summary>
    string m_ButtonPrefabPath = "";
    /// <summary>
    /// Static, so the turn goes on from place to place; a shorter list at the next place is caught
    /// in GetAnimationType.
    /// </summary>
    static int s_animationIndex;

    /// <summary>Hears of all buttons that are made later.</summary>
    public event Action<Status>? CorvelNetworkHubButtonStatusChanged;

    public static string CurrentButtonAnimationName { get; private set; } = "Unknown";
    /// <summary>
    /// Measured when a button is made: 0 before the first one, and the last value stays after the
    /// button is destroyed.
    /// </summary>
    public float CorvelNetworkHubButtonWidth { get; private set; }
    public bool IsCorvelNetworkHubButtonVisible => _corvelNetworkHubButton is { IsDoomed: false, IsVisible: true };

    void ShowCorvelNetworkHubButton()
    {
        if (!Initialized || _locationCache.Length == 0 || Configuration?.Locations is null)
            return;
        // When the place has no settings the previous entry stays. After a clear that is Empty,
        // which ShouldShow refuses.
        _locationEntry = Configuration.FindLocation(_locationCache) ?? _locationEntry;
        if (!ShouldShow(_locationEntry) || !IsInternetReachable)
            return;
        if (_prefabPathCache.Length == 0)
        {
            CurrentButtonAnimationName = GetAnimationType();
            if (CurrentButtonAnimationName.Length == 0)
            {
                Zizorada.LogError(Tag, "Button Animation is not set");
                return;
            }
            _prefabPathCache = string.Format(
                CultureInfo.InvariantCulture,
                DefaultButtonPrefabPath,
                _locationCache,
                CurrentButtonAnimationName
            );
        }
        // Destroying sets the button to null, so the check further down makes one from the new
        // path.
        if (_prefabPathCache != m_ButtonPrefabPath)
        {
            DestroyCorvelNetworkHubButton();
            m_ButtonPrefabPath = _prefabPathCache;
        }
        // A button that exists but is disabled is reported as inactive and hidden; it is neither
        // replaced nor shown.
        if (_corvelNetworkHubButton is { IsDoomed: false, Button.IsEnabled: false } disabled)
        {
            disabled.SetCurrentStatus(Status.IN_ACTIVE);
            disabled.HideImmediately();
            return;
        }
        // Holds for null as well as for a doomed button.
        if (_corvelNetworkHubButton is not { IsDoomed: false })
            CreateCorvelNetworkHubButton();
        _corvelNetworkHubButton?.ShowButton();
    }

    // ---- the way of changing icons ----

    /// <summary>The place's kinds in turn. None draws anything of its own yet: all choose among the simple ones.</summary>
    string GetAnimationType()
    {
        var kinds = _locationEntry.ButtonTypes;
        if (kinds.Count == 0)
            return "";
        if (s_animationIndex >= kinds.Count)
            s_animationIndex = 0;
        // The turn moves on even if the name is unknown, so the next call tries the next kind:
        // with two kinds the index goes 0, 1, and 2 becomes 0 again. TryParse also accepts a
        // number such as "7", which IsDefined then rejects.
        return Enum.TryParse(kinds[s_animationIndex++], out AnimationType kind) && Enum.IsDefined(kind) ? GetRandomSimpleAnimation() : "";
    }

    string GetRandomSimpleAnimation()
    {
        // Configuration cannot be null here: ShowCorvelNetworkHubButton has already found its
        // Locations.
        if (Configuration!.SimpleAnimations is not { Count: > 0 } animations)
            return "";
        var chosen = GetRandomButtonType(animations);
        chosen.IsUsed = true;
        return chosen.Name;
    }

    /// <summary>Each once, by chance, before any comes again.</summary>
    static ButtonType GetRandomButtonType(List<ButtonType> animations)
    {
        // The list must not be empty: TrueForAll would hold, and the draw below would index into
        // nothing. With three names the fourth draw clears the marks, so the last name of one
        // round may be the first of the next.
        if (animations.TrueForAll(animation => animation.IsUsed))
            animations.ForEach(animation => animation.IsUsed = false);
        var waiting = animations.FindAll(animation => !animation.IsUsed);
        return waiting[System.Random.Shared.Next(waiting.Count)];
    }

    // ---- the object ----

    void CreateCorvelNetworkHubButton()
    {
        var template = Assets.ByPath<SceneObject>(m_ButtonPrefabPath);
        if (template is null)
        {
            // Second try without the place: after "InGame" and "Icon_Sparkle" gave a path ending
            // in "InGameIcon_Sparkle", this one ends in "Icon_Sparkle".
            m_ButtonPrefabPath = string.Format(CultureInfo.InvariantCulture, DefaultButtonPrefabPath, "", CurrentButtonAnimationName);
            template = Assets.ByPath<SceneObject>(m_ButtonPrefabPath);
        }
        if (template is null)
        {
            Zizorada.LogError(Tag, $"Failed to create CorvelNetworkHubButton button prefab ({m_ButtonPrefabPath}).");
            return;
        }
        // If the screen gave no parent, or it is gone, the button hangs under the manager itself.
        _corvelNetworkHubButtonObject = Copy(template, _parentObject.Live ?? Transform);
        _corvelNetworkHubButton = _corvelNetworkHubButtonObject.GetInChildren<CorvelNetworkHubButton>(true);
        if (_corvelNetworkHubButton is null)
        {
            Zizorada.LogError(Tag, $"Failed to create CorvelNetworkHubButton button prefab ({m_ButtonPrefabPath}).");
            // The copy already exists, so it must go, or an object without a button would stay in
            // the scene.
            DestroyCorvelNetworkHubButton();
            return;
        }
        // Set before InitializeButton, so a status reported during it can be heard. The delegate
        // is taken as it stands: a handler removed from the event later still hears this button.
        _corvelNetworkHubButton.StatusChanged = CorvelNetworkHubButtonStatusChanged;
        _corvelNetworkHubButton.InitializeButton(_locationEntry, _locationCache);
        CorvelNetworkHubButtonWidth = _corvelNetworkHubButton.ButtonColliderWidth;
    }

    void DestroyCorvelNetworkHubButton()
    {
        if (_corvelNetworkHubButtonObject is not null)
        {
            Destroy(_corvelNetworkHubButtonObject);
            Assets.ReleaseUnused();
        }
        // m_ButtonPrefabPath keeps its value; a later show with the same path still makes a new
        // button, because this one is null.
        _corvelNetworkHubButtonObject = null;
        _corvelNetworkHubButton = null;
    }
}
