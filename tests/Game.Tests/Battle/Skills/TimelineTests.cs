using static Frameward.Game.Tests.Battle.Skills.Stage;

namespace Frameward.Game.Tests.Battle.Skills;

public sealed class TimelineTests
{
    private readonly Stage _stage = new();
    private readonly List<string> _hooks = [];

    [Fact]
    public void AFileIsLaidOutOnceAndEveryHolderGetsElementsOfItsOwn()
    {
        _ = _stage.Timeline("T", 60, 45, $$"""
            {{Element(-3, 1)}}, {{Element(10, 20)}}, {{Element(5, 4)}}, {{Box(2)}}, {{Box(2)}}, {{Box(45)}}, { type: 77 },
            { type: 'Combo', startFrame: 8, endFrame: 12 }, { type: 'Combo', startFrame: 5, endFrame: 9 },
            { type: 'BreakHurt', startFrame: 3, endFrame: 6 }
            """).Arena;
        SkillActionData one = BattleHelper.GetSkillActionData("T")!, other = BattleHelper.GetSkillActionData("T")!;

        var header = one.baseData;
        Assert.Equal((33, 1485, 45, 1500), (header.frameDeltaMs, header.totalTime, header.logicTotalFrames, header.logicTotalTime));
        Assert.Equal((5, 12, 3, 6), (header.comboStartFrame, header.comboEndFrame, header.breakHurtStart, header.breakHurtEnd));
        Assert.Equal(333, one.actionData[1].GetData().totalMsTime);
        Assert.Equal([[0], [0], [], [], [], [4]], one.framesData[..6].Select(slot => slot.actions));
        Assert.Equal(2, one.framesData.Sum(slot => slot.attackDatas.Length));
        Assert.Same(one.actionData[0].GetData(), other.actionData[0].GetData());
        Assert.NotSame(one.actionData[0], other.actionData[0]);
    }

    [Theory]
    [InlineData("{ totalFrame: ", "The skill action T cannot be read")]
    [InlineData("{ fps: 0, totalFrame: 5 }", "The skill action T cannot be read")]
    [InlineData("", "BattleSkill is not exsit skillAction")]
    [InlineData("{ totalFrame: 0 }", null)]
    public void ASkillWithAnUnplayableFileIsRefused(string text, string? error)
    {
        _stage.File("T", text).Skill(A, timeline: "T");
        bool isAnswered = false;
        _stage.Press(_stage.Slot(A), () => isAnswered = true);

        Assert.Equal((true, ACTION_STATE.Idle), (isAnswered, _stage.State));
        Assert.StartsWith(error ?? "none", _stage.Arena.Errors.FirstOrDefault() ?? "none");
    }

    [Theory]
    [InlineData("", 1000, 32, 48)]
    [InlineData("", 2500, 13, 19)]
    [InlineData("fps: 100", 1000, 11, 16)] // steps land on frames 28, 32, 44 and 48
    public void TheEndsAreReachedAtThePaceOfFileAndSkill(string header, int speed, int logicSteps, int allSteps)
    {
        _stage.Timeline("T", 30, 45, header: header).Skill(A, $"skillSpeed: {speed}", "T");
        int ends = 0;
        _stage.Press(_stage.Slot(A), () => ends++);

        Assert.Equal(logicSteps, _stage.StepsUntil(() => ends > 0));
        Assert.Equal(allSteps - logicSteps, _stage.StepsUntil(() => _stage.Playing == ""));
        Assert.Equal(1, ends);
        _stage.AssertAtRest();
    }

    [Theory]
    [InlineData(1, 2, 1, "Start1 Do1 Do2 End2 Reset")]
    [InlineData(1, 2, 2, "Do1 Do2 End2 Reset")] // on another layer
    [InlineData(3, 9, 1, "Start3 Do3 Finish3 Do4 End4 Reset")] // the last slot serves the frame after it
    public void AnElementGetsItsHooksOnceForEachFrame(int start, int end, int layer, string expected)
    {
        Play(3, 4, Element(start, end, layer));
        _stage.Arena.Steps(10);
        Assert.Equal(expected, string.Join(' ', _hooks));
    }

    [Fact]
    public void ALayerSwitchesPlayingElementsOnAndOff()
    {
        Play(8, 8, Element(0, 7, layer: 2));
        _stage.StepToFrame(0);
        _stage.Player.SetSkillActionPlayLayer(3);
        _stage.Player.SetSkillActionPlayLayer(2);
        _stage.Player.SetSkillActionPlayLayer(1);
        Assert.Equal(["Do0", "On0", "Off0"], _hooks);
    }

    [Theory]
    [InlineData(7, 4)]
    [InlineData(8.5f, 2)]
    [InlineData(20, 1)]
    public void TheLastRuleThatFitsTheNearestEnemyChoosesTheLayer(float enemyX, int layer)
    {
        _stage.Timeline("T", 3, 3, header: "layerChangeDatas: [{ x: 50000, y: 9, z: 9, layerMask: 2 }, { x: 20000, y: 9, z: 9, layerMask: 4 }]");
        _stage.Dummy(enemyX);
        _stage.Hero.PlaySkillAction(BattleHelper.GetSkillActionData("T")!);
        Assert.Equal(layer, _stage.Player.PlayLayer);
    }

    [Fact]
    public void AStartThatBreaksTheTimelineEndsTheFrame()
    {
        var spies = Play(5, 5, $"{Element(1, 1)}, {Element(1, 3)}");
        spies[0].OnStart = _stage.Player.ForceBreak;
        _stage.Arena.Steps(5);

        Assert.Equal(["Start1", "Break1", "Reset"], _hooks);
        _stage.AssertAtRest();
    }

    [Theory]
    [InlineData("", "Start1 Do1 Do2 Finish2 End2 Reset")]
    [InlineData("isLoop: true", "Start1 Do1 End1 Reset Start1 Do1", true)]
    [InlineData("isLoop: true", "Start1 Do1 Start1 Do1")]
    public void AnElementEndsWithItsTimelineThoughItsEndFrameNeverComes(string header, string expected, bool endsInLoops = false)
    {
        Play(2, 2, Element(1, 9), header)[0].LetsGo = endsInLoops;
        _stage.Arena.Steps(6);
        Assert.Equal(expected, string.Join(' ', _hooks));
    }

    [Theory]
    [InlineData(8000, ACTION_STATE.Air)]
    [InlineData(0, ACTION_STATE.Idle)] // it would never land
    public void TheHeaderSendsTheCasterIntoTheAirAfterTheLogicPart(int force, ACTION_STATE expected)
    {
        Play(2, 20, "", $"isEnterAir: true, airForceY: {force}");
        _stage.StepsUntil(() => _stage.State != ACTION_STATE.Skill);
        Assert.Equal(expected, _stage.State);
        _stage.Arena.Steps(100);
        _stage.AssertAtRest();
    }

    [Fact]
    public void PreloadingFollowsCombosOnceAndListsEachNameOnce()
    {
        _stage.Timeline("T", 5, 5, """
            { type: 'Effect', path: 'Glow', endFrame: 3 }, { type: 'Effect', path: 'Never', startFrame: 7, endFrame: 8 },
            { type: 'Animation', res: 'swing', clipPath: 'humanoid' }, { type: 'Animation', res: 'NONE' },
            { type: 'Combo', comboAction: 'U', startFrame: 2, endFrame: 3 }
            """);
        _stage.Timeline("U", 5, 5, "{ type: 'Effect', path: 'Glow' }, { type: 'Effect', path: 'Spark' }, { type: 'Combo', comboAction: 'T' }");
        var lists = new Dictionary<PRELOAD_RES_TYPE, List<string>>();
        _stage.Skill(A, timeline: "T").Slot(A).CollectRes(lists, _stage.Hero);

        Assert.Equal(["Glow", "Spark"], lists[PRELOAD_RES_TYPE.Effect]);
        Assert.Equal(["Animation/humanoid/swing"], lists[PRELOAD_RES_TYPE.Ani]);
    }

    private static string Element(int start, int end, int layer = 1) => $"{{ type: 'BreakFreer', startFrame: {start}, endFrame: {end}, layer: {layer} }}";

    /// <summary>Plays a timeline without a skill, with spies in place of its elements.</summary>
    private Spy[] Play(int logicFrames, int frames, string elements, string header = "")
    {
        var hero = _stage.Timeline("T", logicFrames, frames, elements, header).Hero;
        var timeline = BattleHelper.GetSkillActionData("T")!;
        var spies = Array.ConvertAll(timeline.actionData, element => new Spy(_hooks, element.GetData()));
        spies.CopyTo(timeline.actionData, 0);
        hero.PlaySkillAction(timeline);
        return spies;
    }

    private sealed class Spy : SkillAction<ISkillActionData>
    {
        private readonly List<string> _hooks;

        public Spy(List<string> hooks, ISkillActionData data)
        {
            _hooks = hooks;
            SetData(data);
        }

        public bool LetsGo { get; set; }
        public Action? OnStart { get; set; }
        public override bool EndsInLoops => LetsGo;

        public override void StartAction(int frameIndex)
        {
            _hooks.Add($"Start{frameIndex}");
            OnStart?.Invoke();
        }

        public override void DoAction(int frameIndex) => _hooks.Add($"Do{frameIndex}");
        public override void FinishLogicFrame(int frameIndex) => _hooks.Add($"Finish{frameIndex}");
        public override void EndAction(int frameIndex) => _hooks.Add($"End{frameIndex}");
        public override void BreakAction(int frameIndex) => _hooks.Add($"Break{frameIndex}");
        public override void OnEnabled(int frameIndex) => _hooks.Add($"On{frameIndex}");
        public override void OnDisabled(int frameIndex) => _hooks.Add($"Off{frameIndex}");
        public override void ResetState() => _hooks.Add("Reset");
    }
}
