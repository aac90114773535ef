/*
 * Gives the present flow a new quit confirmation; without a flow none is made.
 */
using Corvel.Flow;
using Corvel.Initialization;

namespace Corvel.UI.Dialogs;

public sealed class LaunchAndroidAction : ScriptableAction
{
    public override void Invoke() => FlowManager.Present?.AppQuitConfirmationDialog = new AppQuitConfirmationDialog();
}
