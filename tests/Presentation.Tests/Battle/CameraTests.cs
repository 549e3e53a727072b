namespace Frameward.Presentation.Tests.Battle;

public class CameraTests
{
    private static IBattleCameraControl Control => BattleView.Camera;

    [Fact]
    public void TheSceneComesBackAMomentAfterTheLastBlackScreen()
    {
        var theatre = new Theatre();
        uint usual = theatre.Eye.CullingMask;
        Control.ApplySkillActionBlackScreen(true, false, null);
        Control.ApplySkillActionBlackScreen(true, false, null);
        Control.ApplySkillActionBlackScreen(false, false, null);
        theatre.Wait(100);
        Control.ApplySkillActionBlackScreen(false, false, null);
        theatre.Arena.Steps();
        Assert.Equal((true, usual & ~Layers.GetMask("Scene")), (theatre.Eye.HidesBackground, theatre.Eye.CullingMask));
        theatre.Arena.Steps();
        Assert.Equal((false, usual), (theatre.Eye.HidesBackground, theatre.Eye.CullingMask));
    }

    [Fact]
    public void AnAwakeningIsSeenToItsEndAndLeavesItsEffectsToLaterSkills()
    {
        const int Awakening = 10701;
        const string LastBlow = "Daybreak";
        var theatre = new Theatre();
        theatre.Arena.Hero.FreeSingleSkillBySkillId(Awakening);
        Assert.True(theatre.Arena.StepsUntil(() => Find() != null, 100));
        while (Find() is { } blow)
        {
            Assert.NotEqual(0u, theatre.Eye.CullingMask & 1u << blow.Object.Layer);
            theatre.Arena.Steps();
        }
        Assert.Equal(Layers.GetIndex("Default"), BattleView.Effects.SpawnEffect(LastBlow, true, 0)!.Layer);

        static EffectInstance? Find() => RenderList.Effects.FirstOrDefault(effect => effect.Object.Name == LastBlow);
    }

    [Fact]
    public void AShakeOfLowerPriorityWaitsForTheHigherOne()
    {
        var files = new MemorySource
        {
            ["Animation/Camera/Up.clip.json"] = """{ "ms": 200, "tracks": { "": { "move": [[0, 0, 1, 0]] } } }""",
            ["Animation/Camera/Down.clip.json"] = """{ "ms": 600, "tracks": { "": { "move": [[0, 0, -1, 0]] } } }""",
        };
        var theatre = new Theatre(files);
        float rest = theatre.Eye.Object.Position.Y;
        foreach (var (clip, priority) in new[] { ("Up", 5), ("Down", 3) })
            Control.AddShakeData(new BattleCameraShakeData(clip, theatre.Arena.Hero, priority, ShakeType.SHAKE_CLIP, 0, default, 0, 0, false, clip));
        foreach (var (wait, offset) in new[] { (100, 1), (200, -1), (300, 0) })
        {
            theatre.Wait(wait);
            Assert.Equal(rest + offset, theatre.Eye.Object.Position.Y, 0.001f);
        }
    }

    [Fact]
    public void SkillsBorrowTheCameraAndTheLastOneGivesItBack()
    {
        var theatre = new Theatre();
        var eye = theatre.Eye.Object;
        var rest = eye.Position;
        Control.AddFreeReference(CameraFollowType.Free);
        Control.AddFreeReference(CameraFollowType.Free);
        Control.AddPosition(new Vec3(0, 0, 3));
        Control.MinusFreeReference();
        theatre.Wait(100);
        Assert.Equal((CameraFollowType.Free, rest + new Vec3(0, 0, 3)), (Control.Type, eye.Position));
        Control.MinusFreeReference();

        Control.SetFollowMatter(theatre.Arena.Monster(Theatre.Barkling, 20), true);
        theatre.Wait(1000);
        Assert.Equal(20, eye.Position.X, 0.01f);
        Control.ReleaseFollowMatter();
        theatre.Wait(1000);
        Assert.Equal(CameraFollowType.Limit, Control.Type);
        Assert.InRange((eye.Position - rest).Length, 0, 0.01f);
    }

    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void LooksThatOverlapGiveBackWhatWasThereBeforeBoth(bool moveBegins, bool moveEnds)
    {
        var theatre = new Theatre();
        var monster = theatre.Arena.Monster(Theatre.Barkling, 20);
        Begin(moveBegins);
        Begin(!moveBegins);
        End(moveEnds);
        Assert.Equal(moveEnds ? CameraFollowType.Matter : CameraFollowType.Free, Control.Type);
        End(!moveEnds);
        Assert.Equal(CameraFollowType.Limit, Control.Type);

        void Begin(bool isMove)
        {
            if (isMove)
                Control.AddFreeReference(CameraFollowType.Free);
            else
                Control.SetFollowMatter(monster, true);
        }

        void End(bool isMove)
        {
            if (isMove)
                Control.MinusFreeReference();
            else
                Control.ReleaseFollowMatter();
        }
    }

    [Fact]
    public void TheCameraJumpsToWhomeverItFollows()
    {
        var theatre = new Theatre();
        BattleView.ChangeFollowTarget(theatre.Arena.Monster(Theatre.Barkling, 20));
        Control.DirectSetToActor();
        Assert.InRange(theatre.Eye.Object.Position.X, 15, 20);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(720, 1280)]
    public void WhoeverIsFollowedStaysWellWithinThePicture(int width, int height)
    {
        var theatre = new Theatre();
        ((Watcher)MainLoop.Window!).Size = (width, height);
        theatre.Arena.Steps();
        BattleView.ChangeFollowTarget(theatre.Arena.Monster(Theatre.Barkling, 15));
        Control.DirectSetToActor();
        Assert.InRange(theatre.Eye.WorldToScreen(new Vec3(15, 1, 0)).X / width, 0.2f, 0.8f);
    }
}
