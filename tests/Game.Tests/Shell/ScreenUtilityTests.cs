/*
 * Checks screen-related helpers: canvas scaling, camera shake, captures requested from Lua and the
 * post-processing quality switch. GameUtil and ScreenTool work on the UI root or main camera of
 * the current scene, so each test that needs one creates it before calling them.
 */
namespace Frameward.Game.Tests.Shell;

public class ScreenUtilityTests : ShellTest
{
    [Theory]
    [InlineData(640, 180, 0, 2)]
    [InlineData(320, 240, 1, 3)]
    public void CanvasScaleFitsReferenceAreaOnScreen(float width, float height, float match, float factor)
    {
        // For 320 x 240 on 1280 x 720 the ratios are 4 and 3; the smaller is the height, so match
        // is 1 and the factor 3.
        var root = new SceneObject("UIRoot");
        root.Add<Canvas>().ReferenceSize = new Vec2(width, height);
        root.Add<UIRoot>();
        Assert.Equal((match, factor), (GameUtil.GetCanvasScalerMatch(), GameUtil.GetCanvasScalerFactor()));
        Assert.Equal(new Vec2(640 / factor, 360 / factor), GameUtil.WorldPositionToUI(root.WorldPosition));
    }

    [Theory]
    [InlineData(0.1f, true, 2)]
    [InlineData(1, true, 10)]
    [InlineData(1, false, 10)]
    public void CameraShakeStaysOnAxisAndEndsAtZero(float seconds, bool fadeOut, int count)
    {
        Vec3[] keys = GameUtil.CaculateShakeKeys(seconds, Vec3.Right, fadeOut: fadeOut);
        Assert.Equal((count, Vec3.Zero), (keys.Length, keys[^1]));
        Assert.All(keys, (key, i) => Assert.True(key is { Y: 0, Z: 0 } && key.Length <= 1.001f - (fadeOut ? i / (float)count : 0)));
        // The last key is zero by rule, so at least one earlier key has to move.
        Assert.Contains(keys, key => key.X != 0);
    }

    [Fact]
    public void ScriptsCanCaptureScreen()
    {
        var root = new SceneObject("UIRoot");
        root.Add<Canvas>().ReferenceSize = new Vec2(640, 360);
        root.Add<UIRoot>();
        // noteSize reads the image size from the JPEG frame header, where height precedes width
        // and each takes two bytes, high byte first: 1280 is 5 * 256 + 0.
        Host.CreateLua().DoString("""
            local function noteSize(jpeg)
              local high, low, wide, narrow = jpeg:match("\255\192...(....)"):byte(1, 4)
              note(wide * 256 + narrow, high * 256 + low)
            end
            local tool, box = ScreenTool.GetInstance, SceneObject("Element", UIRoot.Instance.Trans):Add(LayoutBox)
            box.Size = Vec2(50, 25)
            note(unpack(tool:GetRectScreenSize(box)))
            tool:ScreenShotTex(noteSize)
            tool:ScreenCaptureRect(Rect(10, 20.9, 100.7, 50.2), noteSize)
            tool:ScreenShotTex(nil)
            """);
        // The scale is 2, so the 50 x 25 box covers 100 x 50 pixels, centred at (1280 - 100) / 2 =
        // 590 and (720 - 50) / 2 = 335.
        Assert.Equal("590 335 100 50", Host.TakeRecordedCalls());
        RunFrames(1);
        // Captures arrive a frame later. The rectangle loses its fractions, and the call with nil
        // adds nothing.
        Assert.Equal("1280 720, 100 50", Host.TakeRecordedCalls());
    }

    [Fact]
    public void VignetteIsEnabledOnlyInHighQuality()
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" };
        PostProcessing postProcessing = camera.Add<PostProcessing>();
        (camera.Add<PostProcessingVolume>().Profile = new PostProcessingProfile())["vignette"].Enabled = true;
        GameUtil.SetHighPostQuality(true, false);
        Assert.Null(postProcessing.Find("vignette"));
        GameUtil.SetHighPostQuality(true, true);
        Assert.NotNull(postProcessing.Find("vignette"));
        GameUtil.SetHighPostQuality(false, true);
        Assert.False(postProcessing.Enabled);
    }
}
