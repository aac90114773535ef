/*
 * Checks two components that adjust an object to the shape of the screen, ScaleToDevice and
 * TransformToScreenRatio. The tests set the static Window.Aspect first, then wake objects that
 * carry a list of changes per shape, and compare position, scale, angle and font size. Since the
 * aspect is shared by the whole process, it is remembered for each test and put back in Dispose.
 */
using Corvel.QZB;

namespace Corvel.Game.Tests.Effects;

public sealed class ScreenRatioTests : IDisposable
{
    readonly TestHost host = new();
    /// <summary>
    /// Read when the test class is constructed, before a test changes it. Without the return to
    /// this value, later tests would see the wrong screen.
    /// </summary>
    readonly float aspect = Window.Aspect;

    public void Dispose()
    {
        Window.Aspect = aspect;
        host.Dispose();
    }

    /// <summary>
    /// The ratios are 1.78, 1.6, 1.5 and 1.33. The two components sort them differently: 1.6 has a
    /// class of its own in the first but counts as 3:2 in the second.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, ScaleToDevice.eScreenRatio.iPhone_16_9, TransformToScreenRatio.eScreenRatio.iPhone_16_9)]
    [InlineData(1280, 800, ScaleToDevice.eScreenRatio.iPad_16_10, TransformToScreenRatio.eScreenRatio.iPhone_3_2)]
    [InlineData(1440, 960, ScaleToDevice.eScreenRatio.iPhone_3_2, TransformToScreenRatio.eScreenRatio.iPhone_3_2)]
    [InlineData(2048, 1536, ScaleToDevice.eScreenRatio.iPad_4_3, TransformToScreenRatio.eScreenRatio.iPad_4_3)]
    public void A_screen_has_a_class(float width, float height, ScaleToDevice.eScreenRatio shape, TransformToScreenRatio.eScreenRatio rough)
    {
        Window.Aspect = width / height;
        Assert.Equal((shape, rough), (ScaleToDevice.ScreenRatio, TransformToScreenRatio.ScreenRatio()));
    }

    /// <summary>No display is known here, which counts as a small one.</summary>
    [Fact]
    public void A_small_screen_moves_things_but_their_words_keep_their_size()
    {
        Window.Aspect = 4 / 3f;
        SceneObject hidden = new("Hidden");
        // Stays inactive until the list of changes is complete, because they are applied when it
        // wakes: the results are checked without running a frame.
        SceneObject sign = new("Sign") { Active = false };
        var words = new SceneObject("Words", sign).Add<SceneText>();
        words.FontSize = 30;
        ScaleToDevice.ScreenRatioTransform wrong = new() { m_ScreenRatio = ScaleToDevice.eScreenRatio.iPad_4_3 };
        ScaleToDevice.ScreenRatioTransform right = new();
        right.Clone(wrong);
        right.m_ScaleMultiplier = new(2, 4, 1);
        right.m_PositionOffset = new(5, 0);
        right.m_FontScale = 0.55f;
        right.m_ObjectsToToggleOff = [hidden];
        sign.Add<ScaleToDevice>().m_ScreenRatioTransforms = [wrong, right];
        sign.Active = true;
        Assert.Equal((new Vector3(2, 4, 1), new Vector3(5, 0)), (sign.Transform.LocalScale, sign.Transform.LocalPosition));
        // The sign is stretched by 2 and 4, so the words need the opposite scale to remain at one
        // in the world. Their size follows the font scale instead: 30 times 0.55 is 16.5, which
        // ends as the whole number 16.
        Assert.Equal((Vector3.One, 16), (words.Transform.WorldScale, words.FontSize));
        Assert.False(hidden.Active);
    }

    [Fact]
    public void A_template_says_what_each_shape_changes()
    {
        Window.Aspect = 4 / 3f;
        string root = Path.Combine(host.DataFolder, "content");
        TestHost.Write(
            Path.Combine(root, "Sign.template.xml"),
            """
            <object name="Sign">
              <ScaleToDevice><m_ScreenRatioTransforms>
                <item m_ScreenRatio="iPad_4_3" m_PositionOffset="5 0" m_ObjectsToToggleOff="#Leaf"/>
              </m_ScreenRatioTransforms></ScaleToDevice>
              <TransformToScreenRatio><m_ScreenRatioTransforms><item m_ScreenRatio="iPad_4_3" m_Scale="3 3 1"/></m_ScreenRatioTransforms></TransformToScreenRatio>
              <object name="Leaf"/>
            </object>
            """
        );
        Assets.AddRoot(root);
        var sign = EngineObject.Copy(Assets.ByPath<SceneObject>("Sign")!);
        host.Frame();
        // Both components sit on one object. The offset comes from the first and the scale from
        // the second, and neither may undo the other.
        Assert.Equal((new Vector3(5, 0), new Vector3(3, 3, 1)), (sign.Transform.LocalPosition, sign.Transform.LocalScale));
        // The reference "#Leaf" must lead to the leaf inside the copy, as that is the one looked
        // at here.
        Assert.False(sign.Child("Leaf")!.Active);
    }

    [Fact]
    public void Turns_add_up_and_stay_when_the_rest_is_taken_back()
    {
        Window.Aspect = 4 / 3f;
        var thing = new SceneObject("Thing").Add<TransformToScreenRatio>();
        thing.m_ScreenRatioTransforms =
        [
            new()
            {
                m_ScreenRatio = TransformToScreenRatio.eScreenRatio.iPad_4_3,
                m_Scale = new(2, 2, 1),
                m_RotationOffset = new(0, 0, 30),
            },
        ];
        host.Frame();
        // The frame has already turned the object by 30 degrees. This call adds another 30 and
        // does not set the angle anew, which gives 60.
        thing.ApplyRotationOffset();
        Assert.Equal(60, thing.Transform.LocalAngle, 0.01f);
        Assert.Equal(new Vector3(2, 2, 1), thing.Transform.LocalScale);
        // Takes back the scale but not the angle. Calling code that wants the first angle again
        // has to restore it itself.
        thing.ResetToDefaults();
        Assert.Equal((60f, Vector3.One), (MathF.Round(thing.Transform.LocalAngle), thing.Transform.LocalScale));
    }
}
