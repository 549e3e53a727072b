/*
 * Checks canvas scaling, camera shake keys and the quality switch through the static GameUtil
 * methods, which find the UI root and the camera in the scene, so each test builds those objects
 * first.
 */
namespace Frameward.Game.Tests.Shell;

public class ScreenHelperTests : ShellTest
{
    [Theory]
    [InlineData(640, 180, 0, 2)]
    [InlineData(320, 240, 1, 3)]
    public void TheWholeReferenceAreaStaysInSight(float width, float height, float match, float factor)
    {
        // The smaller ratio of screen to reference size wins: for 640 x 180 on 1280 x 720, 2 in
        // width beats 4 in height, so match is 0 and the factor 2.
        var root = new SceneObject("UIRoot");
        root.Add<Canvas>().Reference = new Vec2(width, height);
        root.Add<UIRoot>();
        Assert.Equal((match, factor), (GameUtil.GetCanvasScalerMatch(), GameUtil.GetCanvasScalerFactor()));
        Assert.Equal(new Vec2(640 / factor, 360 / factor), GameUtil.WorldPositionToUI(root.WorldAt));
    }

    [Theory]
    [InlineData(0.1f, true, 2)]
    [InlineData(1, true, 10)]
    [InlineData(1, false, 10)]
    public void AShakeKeepsToItsAxisAndComesToRest(float seconds, bool fadeOut, int count)
    {
        Vec3[] keys = GameUtil.CaculateShakeKeys(seconds, Vec3.Right, fadeOut: fadeOut);
        Assert.Equal((count, Vec3.Zero), (keys.Length, keys[^1]));
        // With fade-out the limit shrinks along the keys: key 5 of 10 may reach about 0.5.
        Assert.All(keys, (key, i) => Assert.True(key is { Y: 0, Z: 0 } && key.Length <= 1.001f - (fadeOut ? i / (float)count : 0)));
        Assert.Contains(keys, key => key.X != 0);
    }

    [Fact]
    public void OnlyTheHighQualityHasTheVignette()
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" };
        CameraLook look = camera.Add<CameraLook>();
        (camera.Add<LookArea>().Profile = new LookProfile())["vignette"].On = true;
        // The first argument switches the whole effect component, the second only the vignette.
        GameUtil.SetHighPostQuality(true, false);
        Assert.Null(look.Find("vignette"));
        GameUtil.SetHighPostQuality(true, true);
        Assert.NotNull(look.Find("vignette"));
        GameUtil.SetHighPostQuality(false, true);
        Assert.False(look.Enabled);
    }
}
