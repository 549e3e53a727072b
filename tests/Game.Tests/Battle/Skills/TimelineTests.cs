using static Frameward.Game.Tests.Battle.Skills.SkillTestBattle;

namespace Frameward.Game.Tests.Battle.Skills;

public sealed class TimelineTests
{
    private readonly SkillTestBattle _battle = new();
    private readonly List<string> _hookCalls = [];

    [Fact]
    public void TimelineDataIsCalculatedAndCached()
    {
        _ = _battle.AddTimeline("T", 60, 45, $$"""
            {{CreateElementJson(-3, 1)}}, {{CreateElementJson(10, 20)}}, {{CreateElementJson(5, 4)}}, {{CreateAttackBoxJson(2)}}, {{CreateAttackBoxJson(2)}}, {{CreateAttackBoxJson(45)}}, { type: 77 },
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

    [Fact]
    public void IgnoredTimelineElementsAreLoggedOncePerFile()
    {
        var arena = new Arena();
        ISkillActionElement attack = new SkillActionAttackBoxItem { attackBoxes = { [0] = new() } }, hurt = new SkillActionHurtBoxItem { hurtBoxes = { [0] = new() } };
        (attack.type, hurt.type) = (SkillActionElementType.HurtBox, SkillActionElementType.AttackBox);
        ISkillActionElement?[] ignored =
        [
            attack, hurt, null, new SkillActionElementItem(), new SkillActionBreakHurtItem { type = SkillActionElementType.Effect, endFrame = 3 },
            new SkillActionComboItem { type = SkillActionElementType.Buff, endFrame = 3 },
        ];
        var timeline = new SkillActionData(new SkillActionDataBase { name = "T", totalFrame = 5, logicTotalFrame = 5, elementList = [.. ignored, new SkillActionBuffItem()] });
        Assert.Single(timeline.actionData);
        Assert.Equal((0, true, 5, -1), (timeline.framesData[0].attackDatas.Length, timeline.framesData[0].hurtData == null,
            timeline.baseData.breakHurtEnd, timeline.baseData.comboEndFrame));
        Assert.Single(arena.Errors, error => error.Contains("SkillAction:T ") && error.Contains("6"));
    }

    [Theory]
    [InlineData("{ totalFrame: ", "The skill action T cannot be read")]
    [InlineData("{ fps: 0, totalFrame: 5 }", "The skill action T cannot be read")]
    [InlineData("", "BattleSkill is not exsit skillAction")]
    [InlineData("{ totalFrame: 0 }", null)]
    public void InvalidTimelineEndsSkillImmediately(string text, string? error)
    {
        _battle.AddTimelineFile("T", text).AddSkill(A, timeline: "T");
        bool wasCallbackCalled = false;
        _battle.PressSlot(_battle.CreateSlot(A), () => wasCallbackCalled = true);

        Assert.Equal((true, ACTION_STATE.Idle), (wasCallbackCalled, _battle.State));
        Assert.StartsWith(error ?? "none", _battle.Arena.Errors.FirstOrDefault() ?? "none");
    }

    [Theory]
    [InlineData("", 1000, 32, 48)]
    [InlineData("", 2500, 13, 19)]
    [InlineData("fps: 100", 1000, 11, 16)] // the updates reach the frames 28, 32, 44 and 48
    public void TimelineLengthDependsOnFpsAndSkillSpeed(string header, int speed, int logicSteps, int allSteps)
    {
        _battle.AddTimeline("T", 30, 45, header: header).AddSkill(A, $"skillSpeed: {speed}", "T");
        int ends = 0;
        _battle.PressSlot(_battle.CreateSlot(A), () => ends++);

        Assert.Equal(logicSteps, _battle.RunUntilAndCountSteps(() => ends > 0));
        Assert.Equal(allSteps - logicSteps, _battle.RunUntilAndCountSteps(() => _battle.CurrentTimelineName == ""));
        Assert.Equal(1, ends);
        _battle.AssertIdleWithoutErrors();
    }

    [Theory]
    [InlineData(1, 2, 1, "Start1 Do1 Do2 End2 Reset")]
    [InlineData(1, 2, 2, "Do1 Do2 End2 Reset")] // on a disabled layer
    [InlineData(3, 9, 1, "Start3 Do3 Finish3 Do4 End4 Reset")] // the frame after the last one uses the data of the last frame
    public void ElementHooksAreCalledInOrder(int start, int end, int layer, string expected)
    {
        PlayTimeline(3, 4, CreateElementJson(start, end, layer));
        _battle.Arena.RunSteps(10);
        Assert.Equal(expected, string.Join(' ', _hookCalls));
    }

    [Fact]
    public void TimelineLayerEnablesAndDisablesElements()
    {
        PlayTimeline(8, 8, CreateElementJson(0, 7, layer: 2));
        _battle.StepToFrame(0);
        _battle.SkillController.SetSkillActionPlayLayer(3);
        _battle.SkillController.SetSkillActionPlayLayer(2);
        _battle.SkillController.SetSkillActionPlayLayer(1);
        Assert.Equal(["Do0", "On0", "Off0"], _hookCalls);
    }

    [Theory]
    [InlineData(7, 4)]
    [InlineData(8.5f, 2)]
    [InlineData(20, 1)]
    public void EnemyDistanceSelectsTimelineLayer(float enemyX, int layer)
    {
        _battle.AddTimeline("T", 3, 3, header: "layerChangeDatas: [{ x: 50000, y: 9, z: 9, layerMask: 2 }, { x: 20000, y: 9, z: 9, layerMask: 4 }]");
        _battle.CreateDummy(enemyX);
        _battle.Hero.PlaySkillAction(BattleHelper.GetSkillActionData("T")!);
        Assert.Equal(layer, _battle.SkillController.PlayLayer);
    }

    [Fact]
    public void TimelineInterruptedByElementSkipsRestOfFrame()
    {
        var recorders = PlayTimeline(5, 5, $"{CreateElementJson(1, 1)}, {CreateElementJson(1, 3)}");
        recorders[0].OnStart = _battle.SkillController.ForceBreak;
        _battle.Arena.RunSteps(5);

        Assert.Equal(["Start1", "Break1", "Reset"], _hookCalls);
        _battle.AssertIdleWithoutErrors();
    }

    [Theory]
    [InlineData("", "Start1 Do1 Do2 Finish2 End2 Reset")]
    [InlineData("isLoop: true", "Start1 Do1 End1 Reset Start1 Do1", true)]
    [InlineData("isLoop: true", "Start1 Do1 Start1 Do1")]
    public void TimelineEndStopsOrRestartsElement(string header, string expected, bool endsInLoops = false)
    {
        PlayTimeline(2, 2, CreateElementJson(1, 9), header)[0].EndsBeforeLoopRestart = endsInLoops;
        _battle.Arena.RunSteps(6);
        Assert.Equal(expected, string.Join(' ', _hookCalls));
    }

    [Theory]
    [InlineData(8000, ACTION_STATE.Air)]
    [InlineData(0, ACTION_STATE.Idle)] // would never land
    public void AirborneStateRequiresUpwardForce(int force, ACTION_STATE expected)
    {
        PlayTimeline(2, 20, "", $"isEnterAir: true, airForceY: {force}");
        _battle.RunUntilAndCountSteps(() => _battle.State != ACTION_STATE.Skill);
        Assert.Equal(expected, _battle.State);
        _battle.Arena.RunSteps(100);
        _battle.AssertIdleWithoutErrors();
    }

    [Fact]
    public void PreloadListIncludesComboResources()
    {
        _battle.AddTimeline("T", 5, 5, """
            { type: 'Effect', path: 'Glow', endFrame: 3 }, { type: 'Effect', path: 'Never', startFrame: 7, endFrame: 8 },
            { type: 'Animation', res: 'swing', clipPath: 'humanoid' }, { type: 'Animation', res: 'NONE' },
            { type: 'Combo', comboAction: 'U', startFrame: 2, endFrame: 3 }
            """);
        _battle.AddTimeline("U", 5, 5, "{ type: 'Effect', path: 'Glow' }, { type: 'Effect', path: 'Spark' }, { type: 'Combo', comboAction: 'T' }");
        var lists = new Dictionary<PRELOAD_RES_TYPE, List<string>>();
        _battle.AddSkill(A, timeline: "T").CreateSlot(A).CollectRes(lists, _battle.Hero);

        Assert.Equal(["Glow", "Spark"], lists[PRELOAD_RES_TYPE.Effect]);
        Assert.Equal(["Animation/humanoid/swing"], lists[PRELOAD_RES_TYPE.Ani]);
    }

    private static string CreateElementJson(int start, int end, int layer = 1) =>
        $"{{ type: 'BreakFreer', startFrame: {start}, endFrame: {end}, layer: {layer} }}";

    /// <summary>Plays a timeline outside of a skill, with each element replaced by a recorder. Returns the recorders.</summary>
    private ElementRecorder[] PlayTimeline(int logicFrames, int frames, string elements, string header = "")
    {
        var hero = _battle.AddTimeline("T", logicFrames, frames, elements, header).Hero;
        var timeline = BattleHelper.GetSkillActionData("T")!;
        var recorders = Array.ConvertAll(timeline.actionData, element => new ElementRecorder(_hookCalls, element.GetData()));
        recorders.CopyTo(timeline.actionData, 0);
        hero.PlaySkillAction(timeline);
        return recorders;
    }

    private sealed class ElementRecorder : SkillAction<ISkillActionData>
    {
        private readonly List<string> _hookCalls;

        public ElementRecorder(List<string> hookCalls, ISkillActionData data)
        {
            _hookCalls = hookCalls;
            SetData(data);
        }

        public bool EndsBeforeLoopRestart { get; set; }
        public Action? OnStart { get; set; }
        public override bool ShouldEndBeforeLoopRestart => EndsBeforeLoopRestart;

        public override void StartAction(int frameIndex)
        {
            _hookCalls.Add($"Start{frameIndex}");
            OnStart?.Invoke();
        }

        public override void DoAction(int frameIndex) => _hookCalls.Add($"Do{frameIndex}");
        public override void FinishLogicFrame(int frameIndex) => _hookCalls.Add($"Finish{frameIndex}");
        public override void EndAction(int frameIndex) => _hookCalls.Add($"End{frameIndex}");
        public override void BreakAction(int frameIndex) => _hookCalls.Add($"Break{frameIndex}");
        public override void OnEnabled(int frameIndex) => _hookCalls.Add($"On{frameIndex}");
        public override void OnDisabled(int frameIndex) => _hookCalls.Add($"Off{frameIndex}");
        public override void ResetState() => _hookCalls.Add("Reset");
    }
}
