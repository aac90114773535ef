/*
 * Checks that a recipe step with two tools gets one button for each, stacked in the room beside
 * the dish, and that firing a button changes the tool in hand. The kitchen is given small
 * templates for both tools and their buttons, and ToolView opens up the protected parts of the
 * step view so that a test can start it directly.
 */
using System.Xml.Linq;
using Corvel.QZB;

namespace Corvel.Game.Tests.Kitchen;

public sealed class ToolButtonsTests : IDisposable
{
    /// <summary>
    /// Tool and button templates share the name that the step's XML uses for the appliance, which
    /// ties the three together.
    /// </summary>
    readonly Recipes.Kitchen kitchen = new(k =>
    {
        foreach (string tool in (string[])["IcingBag", "IcingPen"])
        {
            k.Write(
                $"Prefabs/GameScene/ApplianceTool/{tool}.template.xml",
                $"<object name='{tool}'><IcingTool m_ItemID='{tool}'/></object>"
            );
            k.Write(
                $"Prefabs/GameScene/ApplianceButton/{tool}.template.xml",
                $"<object name='{tool}'><ApplianceButton/><BoxShape Size='80 50 1'/></object>"
            );
        }
    });

    public void Dispose() => kitchen.Dispose();

    sealed class ToolView : RevealingStepView<RevealingRecipeStep>
    {
        public string? Tool => m_RevealingTool?.m_ItemID;

        /// <summary>
        /// The step and the setup must be in place before the tool is set and the buttons are
        /// loaded. The first appliance becomes the starting tool.
        /// </summary>
        public void Begin(RevealingRecipeStep step, RevealingSceneSetup setup)
        {
            m_RecipeStep = step;
            m_SceneSetups = [setup];
            SetTool(step.Appliances[0]);
            LoadAndPlaceButtons();
        }
    }

    [Fact]
    public void Each_tool_of_a_step_has_a_button_beside_the_dish()
    {
        var room = kitchen.Thing<BoxShape>("Buttons", b => (b.Size, b.Transform.Position) = (new(100, 450, 1), new(400, 0)));
        var setup = kitchen.Thing<RevealingSceneSetup>("Setup", s => s.m_ApplianceButtonsAnchor = room.Transform);
        var view = kitchen.Thing<ToolView>("View");
        view.Begin(
            new(
                XElement.Parse(
                    "<Revealing><Appliances applianceType='Icing'><Appliance name='IcingBag'/><Appliance name='IcingPen'/></Appliances></Revealing>"
                )
            ),
            setup
        );
        kitchen.Host.Seconds(1.2f);
        var buttons = room.Owner.Children;
        // Two buttons 200 high with a gap of 50 fill the room's height of 450, so their centres
        // lie 225 - 100 = 125 above and below its middle. The first appliance is on top.
        Assert.Equal(
            [(400, 125), (400, -125)],
            buttons.Select(b => (MathF.Round(b.Transform.Position.X), MathF.Round(b.Transform.Position.Y)))
        );
        Assert.All(buttons, b => Assert.Equal(200, b.Get<BoxShape>()!.Bounds.Size.Y, 1f));
        Assert.Equal("IcingBag", view.Tool);
        buttons[1].Get<ApplianceButton>()!.OnButtonFire();
        Assert.Equal("IcingPen", view.Tool);
    }
}
