/*
 * Plays battles frame by frame in a fake window, and checks what is displayed: movement must be
 * even, and a second battle must start with the same objects as the first.
 */
namespace Frameward.Presentation.Tests.Battle;

public class BattleDisplayTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void HeroAndCameraMoveSmoothly(int side)
    {
        using var battle = new EditorTestBattle(new FakeWindow());
        BattleManager.Instance.ActorMove(new Vec2(side, 0));
        var hero = battle.Hero.Avatar.m_RootTransform!;
        var camera = World.MainCamera!.SceneObject;

        // The camera is measured after the hero, during the next 60 frames of the same run. The
        // first six frames are skipped for the hero only.
        float[] steps = RunFramesAndMeasureMovement(hero, 6, 25), pans = RunFramesAndMeasureMovement(camera, 0, 60);
        // 5 units per second at 60 frames per second, about 0.083 per frame. The sign lets one
        // range check serve both directions.
        float expectedStep = 5f / 60 * side;
        Assert.All(steps, step => Assert.InRange(step / expectedStep, 0.9f, 1.1f));
        // The camera speed must not change abruptly between frames.
        for (int i = 1; i < pans.Length; i++)
            Assert.InRange(pans[i] - pans[i - 1], -0.025f, 0.025f);
    }

    [Fact]
    public void NextBattleStartsWithoutLeftoverObjects()
    {
        using var battle = new EditorTestBattle(new FakeWindow());
        // The snapshot must be taken before the first battle is disposed.
        string before = Ui.Describe();
        string[] roots = GetRootNames();

        BattleManager.Instance.Dispose();
        EditorTestBattle.Enter();

        Assert.Equal(before, Ui.Describe());
        Assert.Equal(roots, GetRootNames());

        // The audio object is never destroyed.
        static string[] GetRootNames() => [.. World.Roots.Select(root => root.Name).Where(name => name != "AudioManger")];
    }

    /// <summary>Returns the horizontal distance that an object moves in each frame.</summary>
    private static float[] RunFramesAndMeasureMovement(SceneObject moving, int skip, int count)
    {
        for (int i = 0; i < skip; i++)
            MainLoop.RunFrame(1 / 60.0);
        var steps = new float[count];
        for (int i = 0; i < count; i++)
        {
            // World positions include the movement of parent objects. The differences are signed,
            // negative for movement to the left.
            float before = moving.WorldPosition.X;
            MainLoop.RunFrame(1 / 60.0);
            steps[i] = moving.WorldPosition.X - before;
        }
        return steps;
    }
}
