using Corvel.Flow;
using Corvel.UI;
using Corvel.UI.Dialogs;

namespace Corvel.Ratings;

/// <summary>Asks whether the game is liked. Only a happy face leads on.</summary>
public sealed class RateThisAppFacesPopup
{
    public const string FacesPath = "RateThisApp/Prefabs/TwoFaces";
    public const string MessagePath = "RateThisApp/Prefabs/RateThisAppMessage";
    public const string HappyFace = "Happy";
    public const string CloseButton = "CloseButton";
    public const string LeaveApp = "LeaveApp";

    string _faceTriggerName = "";
    string _entryPoint = "";
    Action? _triggerRatings;

    public Action? TriggerRatings
    {
        set => _triggerRatings = value;
    }

    public void Show()
    {
        _entryPoint = FlowManager.Present?.CurrentView is { } view ? view.Key : "";
        var dialog = new DialogBuilder
        {
            TitleText = "",
            MessageText = " ",
            ConfirmButtonText = "",
            CancelButtonText = "",
        };
        AddCopy(dialog, MessagePath);
        if (AddCopy(dialog, FacesPath)?.Get<RateThisAppFaces>() is { } faces)
            Listen(faces);
        dialog.Closed += OnPopupClosed;
        dialog.ShowDialog();
    }

    internal static SceneObject? AddCopy(DialogBuilder dialog, string path)
    {
        if (Assets.ByPath<SceneObject>(path) is not { } template)
            return null;
        var made = EngineObject.Copy(template);
        made.Name = template.Name;
        dialog.AddContent(made.Transform);
        return made;
    }

    void Listen(RateThisAppFaces faces)
    {
        faces.SetOnHappyFaceTapped(ShowRatings);
        faces.SetOnNeutralFaceTapped(DisableRatingsAndClose);
        faces.SetOnFocusLost(OnFocusLost);
        faces.SetOnFocusGained(TriggerCloseAction);
    }

    void ShowRatings(ICUIButton button)
    {
        RateThisAppAnalytics.UpdateHappyFaceCount();
        ClosePrompt(button);
        _triggerRatings?.Invoke();
    }

    void DisableRatingsAndClose(ICUIButton button)
    {
        RateThisAppManager.Instance.ShowPlatformRatings = false;
        RateThisAppAnalytics.UpdateNeutralFaceCount();
        ClosePrompt(button);
    }

    void ClosePrompt(ICUIButton button)
    {
        _faceTriggerName = ((Component)button).Name;
        TriggerCloseAction();
    }

    void OnFocusLost() => _faceTriggerName = LeaveApp;

    static void TriggerCloseAction() => DialogBuilder.Close();

    void OnPopupClosed()
    {
        if (_faceTriggerName.Length == 0)
        {
            RateThisAppAnalytics.UpdateCloseButtonCount();
            _faceTriggerName = CloseButton;
        }
        if (_faceTriggerName != HappyFace)
            RateThisAppManager.Instance.ShowPlatformRatings = false;
        RateThisAppAnalytics.CloseRatingPopupEvent(_entryPoint, _faceTriggerName);
    }
}
