using Corvel.Flow;
using Corvel.QZB;
using Corvel.QZB.Inputs;
using Corvel.QZB.TouchInput;
using Corvel.UI;

namespace Corvel.Game.Tests.Play;

public sealed class QuitPopupTests : IDisposable
{
    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>A step may lock the fingers out in the moment in which the pop-up opens, and stands still from then on.</summary>
    [Fact]
    public void Leads_back_while_the_step_holds_a_lock()
    {
        InputSystemHandler.RegisterDefaultSystem(
            EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/UI/EventSystem")!).Get<IInputSystemController>()!
        );
        var input = new InputService();
        input.AddHandler(new TouchManagerInputHandler());
        Assert.True(RecipeManager.Instance.LoadRecipe("Cupcake"));
        game.Host.Play("wait view ADD_INGREDIENTS\nwait 1");
        FlowManager.Instance.TriggerAction("GO_TO_QUIT_POPUP");
        input.SetInputEnabled(false, "Step");
        game.Host.Play("wait view QUIT_POPUP\nwait 0.5\ntouch Play\nwait view ADD_INGREDIENTS\nwait 0.5");
    }
}
