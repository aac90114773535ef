/*
 * Brings the flow up and connects it to the rest of the program. FlowInitializer copies the
 * settings into the FlowManager and loads its views, after which FlowPostInitializationAction
 * launches from the active scene. From then on CloudSyncListener hears the manager's notifications
 * and pushes saved values, while the attribute provider reports the current position in the flow.
 * The two views at the end take their input as a parameter dictionary in OnViewLoaded. Most access
 * to the shared manager is guarded by IsInstanceNull, since these objects can exist without it.
 */
using Corvel.Backtrace;
using Corvel.Cameras;
using Corvel.Flow.LoadingScreens;
using Corvel.Initialization;
using Corvel.Localization.Services;
using Corvel.Patterns.Observer;
using Corvel.Permissions;
using Corvel.Platforms;
using Corvel.Saving;

namespace Corvel.Flow
{
    public sealed class FlowSettings : ModuleSettings
    {
        [Authored]
        string _flowResourcePath = "XML/Flow";

        [Authored]
        string _flowOverridesResourcePath = "XML/FlowOverrides";

        /// <summary>
        /// Must equal a key in the loaded views: start-up passes it to Initialize and then looks it
        /// up, failing the module if it is absent.
        /// </summary>
        [Authored]
        PlatformSpecificString _initialViewKey = new("SPLASH");

        [Authored]
        LoadingScreen? _loadingScreen;

        [Authored]
        SceneObject? _overlay;

        [Authored]
        bool _isCloudSyncOnSceneChangeEnabled = true;
        public string FlowResourcePath => _flowResourcePath;
        public string FlowOverridesResourcePath => _flowOverridesResourcePath;
        public string InitialViewKey => _initialViewKey.Value;
        public LoadingScreen? LoadingScreen => _loadingScreen;
        public SceneObject? Overlay => _overlay;
        public bool IsCloudSyncOnSceneChangeEnabled => _isCloudSyncOnSceneChangeEnabled;
    }

    public sealed class FlowInitializer : ModuleInitializer<FlowSettings>
    {
        /// <summary>
        /// Tests only that a manager exists, not that its views were loaded.
        /// </summary>
        public override bool IsModuleInitialized => !FlowManager.IsInstanceNull;

        protected override void InitializeModule()
        {
            var (flow, settings) = (FlowManager.Instance, Settings!);
            flow.SetBackButton(CreateBackButton());
            flow.LoadingScreenTemplate = settings.LoadingScreen;
            flow.OverlayTemplate = settings.Overlay;
            flow.IsCloudSyncOnSceneChangeEnabled = settings.IsCloudSyncOnSceneChangeEnabled;
            // Comes after the assignments above, so the manager already has its back button,
            // templates and sync switch, and before the check below, which needs the views filled.
            flow.Initialize(settings.FlowResourcePath, settings.FlowOverridesResourcePath, settings.InitialViewKey);
            if (!flow.Views.ContainsKey(settings.InitialViewKey))
                Fail($"There is no view '{settings.InitialViewKey}'.");
            Succeed();
        }

        /// <summary>It lives as long as the flow, whatever scene is open.</summary>
        public static BackButton CreateBackButton()
        {
            var button = BackButton.Create();
            button.Owner.MoveUnder(FlowManager.Instance.Owner);
            return button;
        }
    }

    public sealed class FlowPostInitializationAction : ScriptableAction
    {
        public override void Invoke()
        {
            // Without a manager the launch is skipped silently.
            if (!FlowManager.IsInstanceNull)
                FlowManager.Instance.LaunchFromScene(Scenes.Active);
        }
    }

    /// <summary>Pushes what waits for the cloud after each change of screen.</summary>
    public sealed class CloudSyncListener : Observer
    {
        public bool AllowPushCloudValues;

        /// <summary>
        /// Registration is tried once, here; a listener that starts before the manager exists is
        /// not registered later by this class.
        /// </summary>
        protected override void OnStart()
        {
            base.OnStart();
            if (!FlowManager.IsInstanceNull)
                FlowManager.Instance.RegisterObserver(this);
        }

        protected override void OnDestroyed()
        {
            base.OnDestroyed();
            // At shutdown the manager may be destroyed before this listener, and then there is
            // nothing to unregister from.
            if (!FlowManager.IsInstanceNull)
                FlowManager.Instance.UnregisterObserver(this);
        }

        public override void OnNotify(ISubject subject, object? args)
        {
            base.OnNotify(subject, args);
            // Four conditions must hold: the switch is on, the sender is the manager, the
            // arguments are a parameter map, and the map has the FromParam key. Only the key's
            // presence counts, so a null value under it still pushes.
            if (
                AllowPushCloudValues
                && subject is FlowManager
                && args is Dictionary<string, object?> map
                && map.ContainsKey(ActionNode.FromParam)
            )
                SaveManager.Instance.PushCloudValues();
        }
    }

    public sealed partial class FlowManager
    {
        public bool IsCloudSyncOnSceneChangeEnabled
        {
            set
            {
                // The value is kept in the listener, not in the manager; when Get finds no
                // listener, the assignment has no effect.
                if (Get<CloudSyncListener>() is { } listener)
                    listener.AllowPushCloudValues = value;
            }
        }
    }

    public sealed class CorvelFlowDynamicAttributeProvider : ICorvelDynamicAttributeProvider
    {
        /// <summary>
        /// Builds a new dictionary at each call, so it is a snapshot. It is empty without a
        /// manager; with one but no current view, the active scene reads "Unavailable".
        /// </summary>
        public IDictionary<string, string> GetAttributes() =>
            FlowManager.IsInstanceNull
                ? new Dictionary<string, string>()
                : new Dictionary<string, string>
                {
                    ["corvel.flow.active_scene"] = FlowManager.Instance.CurrentView?.Key ?? "Unavailable",
                    ["corvel.flow.previous_active_scene"] = FlowManager.Instance.LastActiveViewKey,
                    ["corvel.flow.previous_action"] = FlowManager.Instance.LastUsedActionKey,
                };
    }
}

namespace Corvel.Flow.Views
{
    /// <summary>A title, a message, two buttons.</summary>
    public class DialogView : View
    {
        [Authored]
        public SceneText? Title;

        [Authored]
        public SceneText? Message;

        [Authored]
        public SceneText? SingleMessage;

        [Authored]
        public SceneText? YesButton;

        [Authored]
        public SceneText? NoButton;

        protected override void OnWake()
        {
            base.OnWake();
            // Blanks the authored texts first, because SetText skips empty strings and would
            // otherwise leave them showing for parameters that were not given.
            foreach (var text in (SceneText?[])[Title, Message, SingleMessage, YesButton, NoButton])
                ClearText(text);
        }

        public override void OnViewLoaded(Dictionary<string, object?>? parameters)
        {
            base.OnViewLoaded(parameters);
            // Only a boxed bool true switches localization on; the string "true" does not.
            bool isLocalized = parameters?.GetValueOrDefault("IS_LOCALIZED") is true;
            // Parameter text doubles as the localization key and as the fallback, so a key without
            // a translation is shown as it stands. Empty text is never looked up.
            string Read(string key) =>
                GetText(parameters, key) is { Length: > 0 } text && isLocalized ? GetLocalizedText(text, text) : GetText(parameters, key);
            string title = Read("TITLE");
            string message = Read("MESSAGE");
            // True when title and message are both filled or both empty. With title "Saved" and no
            // message the sides are false and true, so "Saved" goes to SingleMessage; the
            // concatenation is simply whichever one is filled.
            if (title.Length == 0 == (message.Length == 0))
            {
                SetText(Title, title);
                SetText(Message, message);
            }
            else
                SetText(SingleMessage, title + message);
            SetText(YesButton, Read("YES_BUTTON"));
            SetText(NoButton, Read("NO_BUTTON"));
        }

        /// <summary>
        /// A missing key, a null or a value that is not a string gives an empty string, so callers
        /// never see null. A backslash followed by n in the text becomes a real line break.
        /// </summary>
        public virtual string GetText(Dictionary<string, object?>? parameters, string key) =>
            (parameters?.GetValueOrDefault(key) as string ?? "").Replace("\\n", "\n");

        public virtual void SetText(SceneText? textMesh, string text)
        {
            if (textMesh != null && text.Length > 0)
                textMesh.Text = text;
        }

        /// <summary>
        /// Falls back to the default when no localization service is registered.
        /// </summary>
        public static string GetLocalizedText(string key, string defaultValue) =>
            CoreServices.Get<ILocalizationService>()?.GetText(key, defaultValue) ?? defaultValue;

        public static void ClearText(SceneText? textMesh) => textMesh.Live?.Text = "";
    }
}

namespace Corvel.Flow.Prompts
{
    /// <summary>Explains the system's question for the camera, around the place where it appears.</summary>
    public class PermissionsGuide : View
    {
        [Authored]
        public SceneObject? Arrow;

        [Authored]
        public BoxShape? TopText;

        [Authored]
        public BoxShape? LeftText;

        [Authored]
        public BoxShape? RightText;

        [Authored]
        public BoxShape? BottomText;

        /// <summary>
        /// Both boxes are compared directly with world positions from the GUI camera, so they must
        /// be in its world units.
        /// </summary>
        static readonly Box s_popup = new(new Vector3(0.55f, 0.2f, 0), new Vector3(269.99f, 126.3f, 1));
        static readonly Box s_okButton = new(new Vector3(68.2f, -40.4f, 0), new Vector3(135.4f, 44.6f, 1));

        protected override void OnWake()
        {
            base.OnWake();
            if (CameraManager.Instance.GUICamera is { } gui)
            {
                // The viewport corners (0,0) and (1,1) give the visible edges in world units. Each
                // text fills the strip between the popup and one edge: with the popup's top at 60
                // and the screen's at 300, TopText is centred at 180 and 240 high. Top and bottom
                // strips span the full width; left and right ones are only as tall as the popup.
                Vector3 low = gui.ViewportToWorld(Vector3.Zero);
                Vector3 high = gui.ViewportToWorld(new Vector3(1, 1, 0));
                Vector3 c = s_popup.Center;
                Vector3 e = s_popup.Extents;
                Place(TopText, 0, (c.Y + e.Y + high.Y) / 2, high.X - low.X, high.Y - c.Y - e.Y);
                Place(LeftText, (c.X - e.X + low.X) / 2, 0, c.X - e.X - low.X, 2 * e.Y);
                Place(RightText, (c.X + e.X + high.X) / 2, 0, high.X - c.X - e.X, 2 * e.Y);
                Place(BottomText, 0, (c.Y - e.Y + low.Y) / 2, high.X - low.X, c.Y - e.Y - low.Y);
            }
            if (Arrow != null)
            {
                Vector3 b = s_okButton.Center;
                Vector3 h = s_okButton.Extents;
                // Puts the arrow 20 units left of the button's left edge and 40 below its bottom
                // edge. The position must be set first, as the next line derives the direction
                // towards the button's centre from it.
                Arrow.Transform.Position = new Vector3(b.X - h.X - 20, b.Y - h.Y - 40, Arrow.Transform.Position.Z);
                Arrow.Transform.Up = b - Arrow.Transform.Position;
            }
            // With no manager to load the view, it loads itself with empty parameters, so the
            // permission is still requested.
            if (FlowManager.IsInstanceNull)
                OnViewLoaded([]);
        }

        static void Place(BoxShape? text, float x, float y, float width, float height)
        {
            if (text == null)
                return;
            // Keeps the authored depth and moves the text only in the plane. The absolute values
            // below keep the size from going negative when the popup reaches past the screen edge.
            text.Transform.Position = new Vector3(x, y, text.Transform.Position.Z);
            text.Size = new Vector3(MathF.Abs(width), MathF.Abs(height), 1);
        }

        public override void OnViewLoaded(Dictionary<string, object?>? parameters)
        {
            base.OnViewLoaded(parameters);
            // A status already decided, granted or not, completes at once without asking.
            // Otherwise the request is given this object's name and the callback's name as
            // strings, so the callback must keep its single string parameter.
            if (Permissions.Permissions.GetDeviceStatus(PermissionMediaType.Camera) != PermissionStatusType.Unknown)
                OnPermissionsComplete("");
            else
                Permissions.Permissions.RequestPermission(PermissionMediaType.Camera, Name, nameof(OnPermissionsComplete));
        }

        /// <summary>
        /// Ends in the same callback as the camera request, so its answer also triggers CLOSE.
        /// </summary>
        public virtual void RequestMicPermission() =>
            Permissions.Permissions.RequestPermission(PermissionMediaType.Mic, Name, nameof(OnPermissionsComplete));

        /// <summary>
        /// Ignores the status, so a refusal closes the guide just as consent does. Without a
        /// manager nothing is triggered and the view stays.
        /// </summary>
        [Callable]
        public virtual void OnPermissionsComplete(string status)
        {
            if (!FlowManager.IsInstanceNull)
                FlowManager.Instance.TriggerAction("CLOSE");
        }
    }
}
