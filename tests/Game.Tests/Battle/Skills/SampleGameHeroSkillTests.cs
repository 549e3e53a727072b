namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>Casts each skill of the sample game's heroes in the situations that players bring about, and checks that it always has its effects.</summary>
public sealed class SampleGameHeroSkillTests
{
    private const int Attack = 0, LastStand = 5, TavernSlot = 6, Dodge = 8, Tea = -1;
    private const int TeaItemId = 1;

    private static readonly Situation[] ImpossibleInTavern = [Situation.TargetInOtherLayer, Situation.FirstTargetDies]; // a room without layers and monsters

    private static readonly Skill[] Skills =
    [
        new("Three cuts 1", "Blade", Attack, 10101, 1.5f, "1 hit"),
        new("Three cuts 2", "Blade", Attack, 10111, 1.5f, "1 hit"),
        new("Three cuts 3", "Blade", Attack, 10121, 1.5f, "1 hit"),
        new("Crossing rush", "Blade", 1, 10201, 4, "2 hits"),
        new("Whirl", "Blade", 2, 10301, 1.5f, "6 hits, pull"),
        new("Rising cut", "Blade", 3, 10401, 1.5f, "3 hits, launch"),
        new("Falling cut", "Blade", 3, 10901, 1.5f, "1 hit") { Impossible = [Situation.ByAuto] },
        new("Lantern flame", "Blade", 4, 10501, 2, "1 hit, launch, Burning, Fire") { AimedAt = 1.8f },
        new("Daybreak", "Blade", 4, 10701, 2, "4 hits, launch, Untouchable")
        {
            OtherEffects = { [Situation.ByAuto] = "1 hit, launch, Untouchable" }, // the flame has knocked the target down, and it may be getting up
        },
        new("Last light", "Blade", LastStand, 10801, 2, "4 hits, launch, Untouchable"),
        new("Wildfire", "Blade", TavernSlot, 11001, 2, "1 hit, launch, Burning, Fire")
        {
            AimedAt = 1.8f,
            Impossible = ImpossibleInTavern,
        },
        new("Side step", "Blade", Dodge, 10601, 2, "move, Untouchable") { Impossible = [Situation.ByAuto] },
        new("Tea", "Blade", Tea, 51000, 2, "heal, Recovery") { Impossible = [Situation.ByAuto, Situation.InPvp] },

        new("Thrusts 1", "Lamplighter", Attack, 20101, 1.5f, "1 hit"),
        new("Thrusts 2", "Lamplighter", Attack, 20111, 1.5f, "1 hit"),
        new("Thrusts 3", "Lamplighter", Attack, 20121, 4, "1 hit"),
        new("Fireflies", "Lamplighter", 1, 20201, 6, "4 hits"),
        new("Lantern ward", "Lamplighter", 2, 20301, 1.7f, "2 hits, heal, shield, Mirage, Lanternlight"),
        new("Frost bell", "Lamplighter", 3, 20401, 4.5f, "1 hit, Frozen") { AimedAt = 3 },
        new("Call a wisp", "Lamplighter", 4, 20501, 4, "5 hits, pull, launch, Wisp")
        {
            AimedAt = 2.6f,
            // The vortex appears next to the target, or behind it.
            OtherEffects = { [Situation.AtEdgeOfRoom] = "5 hits, launch, Wisp", [Situation.ByAuto] = "5 hits, launch, Wisp" },
        },
        new("Swarm", "Lamplighter", TavernSlot, 21001, 4, "4 hits") { Impossible = ImpossibleInTavern },
        new("Vault", "Lamplighter", Dodge, 20601, 2, "move, Untouchable") { Impossible = [Situation.ByAuto] },
        new("Tea", "Lamplighter", Tea, 51000, 2, "heal, Recovery") { Impossible = [Situation.ByAuto, Situation.InPvp] },
    ];

    private static readonly MemorySource RoomWithLayers = new()
    {
        ["Config/LevelScene/Arena.json"] = """
            {
              "PrefabPath": "Scene/Arena", "XSize": [0, 30], "YSize": [5, -5], "BirthPosition": [{ "Position": [5, 0, 0] }],
              "PhaseGroups": [{ "Phases": [{}] }], "SceneVisibleType": "day", "SubSceneVisibleType": "night"
            }
            """,
    };

    private Arena _arena = null!;
    private Skill _skill = null!;
    private Situation _situation;
    private BattleActor _target = null!;
    private BattleActor? _firstTarget;
    private SkillEffectRecorder? _recorder;
    private int _stepsSinceCast, _stepsToFirstHit;

    private enum Situation
    {
        Alone,
        WhileAttackKeyIsHeld,
        FollowedByAttack,
        FollowedBySkill,
        FollowedByDodge,
        PressedDuringPreviousSkill,
        AimedAtBlockedCell,
        AtEdgeOfRoom,
        TargetInAir,
        TargetInOtherLayer,
        FirstTargetDies,
        ByAuto,
        InPvp,
    }

    public static TheoryData<string, string> SkillNames => new(Skills.Select(skill => (skill.Hero, skill.Name)));

    private BattleHero Hero => _arena.Hero;
    private SkillControl Control => Hero.SkillController;
    private int OtherSlot => _skill is { Hero: "Blade", Slot: not 3 } ? 3 : _skill.Slot == 1 ? 2 : 1;

    [Theory]
    [MemberData(nameof(SkillNames))]
    public void SkillHasItsEffectsInAllSituations(string hero, string name)
    {
        _skill = Skills.Single(skill => (skill.Hero, skill.Name) == (hero, name));
        var faults = new List<string>();
        foreach (var situation in Enum.GetValues<Situation>().Except(_skill.Impossible))
        {
            _situation = situation;
            if (CastAndFindFault() is { } fault)
                faults.Add($"{name}, {situation}: {fault}");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void TableContainsAllSkillsOfHeroesAndItems()
    {
        _ = new Arena(); // loads the config tables
        var learnable = DataManager.GetContainer<JobSkillsConfig>();
        int[] jobIds = [.. DataManager.GetContainer<JobsConfig>().GetDatas().Values.Select(job => job.id)];
        var heroSkills = DataManager.GetContainer<SkillsConfig>().GetDatas().Values
            .Where(skill => jobIds.Any(job => learnable.getData(job, skill.initialId) != null)).ToList();
        var itemSkillIds = DataManager.GetContainer<ItemsConfig>().GetDatas().Values.Select(item => item.triggerSkillId);
        var castable = heroSkills.SelectMany(skill => (int[])[skill.initialId, skill.qteSkillId]).Concat(itemSkillIds).Where(id => id != 0);
        Assert.Equal(castable.Distinct().Order(), Skills.Select(skill => BattleHelper.GetBaseSkillId(skill.Id)).Distinct().Order());
    }

    private string? CastAndFindFault()
    {
        StartBattle();
        if (_situation == Situation.ByAuto)
            _arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        else if (_situation == Situation.WhileAttackKeyIsHeld)
            BattleManager.Instance.FreeSkill(SKILL_SLOT.Normal, InputStatus.LongPress, 0);
        if (_situation == Situation.ByAuto ? _skill.Slot == LastStand : _situation != Situation.WhileAttackKeyIsHeld || _skill.Slot != Attack)
            PressSkillButton();
        if (_skill.Slot != Tea && !RunUntil(() => IsCasting(_skill.Id)))
            return "the skill is not cast";

        PrepareTarget();
        _recorder = new SkillEffectRecorder(Hero, _target, _skill.Id);
        _stepsSinceCast = 0;
        string? followUpFault = CastFollowUpAndFindFault(out bool isInterrupted);
        Run(110);
        if (_situation == Situation.TargetInOtherLayer)
            return _recorder.HitCount == 0 && !_recorder.HasEffects("pull") ? null : $"expected no effect on the target, but was {_recorder}";
        string expected = _skill.OtherEffects.GetValueOrDefault(_situation, _skill.Effects);
        if (!isInterrupted && !_recorder.HasEffects(expected))
            return $"expected {expected}, but was {_recorder}";
        if (_situation is not (Situation.WhileAttackKeyIsHeld or Situation.ByAuto) && Hero.GetCurActionStateId() != ACTION_STATE.Idle)
            return $"the hero ends in state {Hero.GetCurActionStateId()}";
        return followUpFault ?? _arena.Errors.FirstOrDefault();
    }

    private void StartBattle()
    {
        BattleManager.Instance.ClearBattle();
        (_recorder, _firstTarget) = (null, null);
        if (_situation == Situation.InPvp || _skill.Slot == TavernSlot)
        {
            var setup = PvpFixture.CreateSetup(_skill.Slot == TavernSlot ? "Tavern" : "Duel");
            _arena = new Arena(setup with { Heroes = [_skill.Hero, .. setup.Heroes[1..]] });
            _arena.RunUntilRoundStarts();
            _target = _arena.GetBlueHero();
            Hero.ForceClearAllSkillCD();
            (BattleMain.Instance.Battle as TavernBattle)?.AddEnergy(Hero.EntityIndex, 4000);
        }
        else
        {
            _arena = new Arena(new ArenaSetup { Heroes = [_skill.Hero], Files = RoomWithLayers });
            _arena.RunSteps(30);
            _target = TestHit.CreateDummy(_arena, 8);
        }
        if (_situation == Situation.AtEdgeOfRoom)
            Hero.ForceSetPosition(new FVector3(_arena.Scene.BlockData.GetLimitX().fy - 2, 0, 0), true);
        TestHit.SetMaxAndCurrentHp(_target, 100_000);
        Hero.Attr.SetHp(Hero.Attr.GetMaxHp() / 2);
        PlaceInFrontOfHero(_target, _skill.Distance);
    }

    /// <summary>Presses the button of the skill. Casts the previous skills of its chain first.</summary>
    private void PressSkillButton()
    {
        var slot = _skill.Slot == LastStand ? null : Hero.GetComboSkill(_skill.Slot);
        while (slot != null && GetNextSkillId(slot) is var next && next != _skill.Id)
        {
            Tap(_skill.Slot);
            RunUntil(() => GetNextSkillId(slot) != next);
        }
        if (_situation == Situation.PressedDuringPreviousSkill)
        {
            if (!Control.IsInSkillState())
                Tap(OtherSlot);
            RunUntil(() => Control.Step == SKILL_STEP.Free && Control.IsInSkillAction());
            Press(_skill.Slot);
            if (slot != null)
                RunUntil(() => IsCasting(_skill.Id));
            Release(_skill.Slot);
            return;
        }
        else if (slot != null)
        {
            RunUntil(() => slot.CurrentQteSkill?.IsQteEnableFree ?? Control.CanDoComboSkill(slot, out _, out _, out _, out _, false));
        }
        Tap(_skill.Slot);
    }

    /// <summary>Creates the situation of the target when the cast starts. Previous attacks may have moved the target.</summary>
    private void PrepareTarget()
    {
        if (_situation != Situation.ByAuto)
            PlaceInFrontOfHero(_target, _skill.Distance);
        if (_situation == Situation.AimedAtBlockedCell)
        {
            _arena.Scene.BlockData.SetBlock(GetPositionInFrontOfHero(_skill.AimedAt ?? _skill.Distance), 1, 1, true);
        }
        else if (_situation == Situation.TargetInOtherLayer)
        {
            _arena.Scene.SetSceneVisibleState(true);
            _arena.Scene.ApplyHeroToSceneLayer(Hero, LayerSceneTag.Layer1, false);
            _target.BattleUnitSceneTagData.tag = LayerSceneTag.Layer2;
        }
        else if (_situation == Situation.FirstTargetDies)
        {
            _firstTarget = TestHit.CreateDummy(_arena, 8);
            PlaceInFrontOfHero(_firstTarget, _skill.Distance - 0.2f);
        }
    }

    /// <summary>If the player presses another button during the skill, checks that this skill is cast as soon as possible.</summary>
    /// <param name="isInterrupted">Whether the other skill is one of those that interrupt the first one.</param>
    private string? CastFollowUpAndFindFault(out bool isInterrupted)
    {
        isInterrupted = false;
        int slotId = _situation switch
        {
            Situation.FollowedByAttack => Attack,
            Situation.FollowedBySkill => OtherSlot,
            Situation.FollowedByDodge when _skill.Slot != Dodge => Dodge,
            _ => Tea,
        };
        if (Hero.GetComboSkill(slotId) is not { } slot)
            return null;
        RunUntil(() => Control.Step == SKILL_STEP.Free && Control.IsInSkillAction());
        int id = GetNextSkillId(slot), steps = 0, idleSteps = 0;
        isInterrupted = slot.GetNextPhaseSkill()?.CanInterruptSkill(_skill.Id) == true;
        for (Press(slotId); !IsCasting(id) && steps < 100; steps++)
        {
            Run(1);
            idleSteps += Hero.GetCurActionStateId() == ACTION_STATE.Idle ? 1 : 0;
        }
        Release(slotId);
        if (steps == 100)
            return "the next skill is not cast";
        return idleSteps > 1 || isInterrupted && steps > 2 ? $"the next skill is cast after {steps} steps, {idleSteps} of them idle" : null;
    }

    private static int GetNextSkillId(BattleComboSkill slot) => (slot.CurrentQteSkill ?? slot.GetNextPhaseSkill() ?? slot.GetSkillByPhase(0))!.RealSkillId;

    private bool IsCasting(int skillId) => Control.m_CurFreeSkill?.RealSkillId == skillId;

    private FVector3 GetPositionInFrontOfHero(float distance) => Hero.GetPosition() with { y = 0 } + new FVector3(distance * Hero.GetFaceDirection(), 0, 0);

    /// <summary>Places the actor at the given distance from the hero, or at the wall of the room if that is nearer.</summary>
    private void PlaceInFrontOfHero(BattleActor actor, float distance)
    {
        var (position, room) = (GetPositionInFrontOfHero(distance), _arena.Scene.BlockData.GetLimitX());
        actor.ForceSetPosition(new FVector3(Math.Clamp(position.fx, room.fx + 0.4f, room.fy - 0.4f), actor.GetPosition().fy, position.fz), true);
    }

    private bool RunUntil(Func<bool> condition)
    {
        for (int step = 0; step < 300 && !condition(); step++)
            Run(1);
        return condition();
    }

    private void Run(int steps)
    {
        for (int step = 0; step < steps; step++, _stepsSinceCast++)
        {
            if (_situation == Situation.ByAuto)
                StartCooldownOfOtherSkills();
            else if (_situation == Situation.TargetInAir && _recorder != null && _stepsSinceCast == Math.Max(_stepsToFirstHit - 8, 0))
                TestHit.CreateLaunchHit(1, 7000).Apply(Hero, _target);
            if (_stepsSinceCast == _stepsToFirstHit * 2 / 3)
                _firstTarget?.ForceKill();
            _arena.RunSteps();
            _recorder?.Update();
            if (_situation == Situation.Alone && _recorder is { HitCount: 0 })
                _stepsToFirstHit = _stepsSinceCast;
        }
    }

    private void StartCooldownOfOtherSkills()
    {
        foreach (var (slotId, slot) in Hero.GetAllCombos())
            if (slotId != _skill.Slot && slotId != Attack && !slot.m_IsCoolDown)
                slot.StartCoolDown(60_000);
    }

    private void Tap(int slotId)
    {
        Press(slotId);
        Release(slotId);
    }

    /// <summary>Presses a button, or triggers the last stand with a hit.</summary>
    private void Press(int slotId)
    {
        switch (slotId)
        {
            case Tea:
                _arena.SendCommand(0, new UseItemFrame { ConfigId = TeaItemId });
                break;
            case LastStand:
                Hero.Attr.SetHp(Hero.Attr.GetMaxHp() * 15 / 100);
                new TestHit(Hero.Attr.GetMaxHp() * 10 / 100).Apply(_target, Hero);
                break;
            default:
                BattleManager.Instance.FreeSkill((SKILL_SLOT)slotId, InputStatus.Down, 0);
                break;
        }
    }

    private static void Release(int slotId)
    {
        if (slotId is not (Tea or LastStand))
            BattleManager.Instance.FreeSkill((SKILL_SLOT)slotId, InputStatus.Up, 0);
    }

    /// <param name="Distance">The distance of the target in metres.</param>
    /// <param name="Effects">What the skill does, in the words of <see cref="SkillEffectRecorder"/>.</param>
    private sealed record Skill(string Name, string Hero, int Slot, int Id, float Distance, string Effects)
    {
        /// <summary>Situations in which the skill is right to have other effects.</summary>
        public Dictionary<Situation, string> OtherEffects { get; } = [];

        /// <summary>Situations in which the skill cannot be cast.</summary>
        public Situation[] Impossible { get; init; } = [];

        /// <summary>The distance at which the skill takes effect, if it is not aimed at the target.</summary>
        public float? AimedAt { get; init; }
    }
}
