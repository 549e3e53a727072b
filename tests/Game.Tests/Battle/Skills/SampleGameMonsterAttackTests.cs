/*
 * Compares the table of monster attacks with what the attacks really do to the hero and to the
 * battle. For each table row, a new battle is started and Check replays the attack once per
 * situation: it resets the units, casts, interferes at a chosen step, and collects effects from
 * the damage event and from polling in RecordEffects. The situation without interference runs
 * first, because it measures _firstEffectStep, on which the timing of later ones depends. Problems
 * are gathered in _failures and asserted at the end, so one run reports them together. Other tests
 * cover the table's completeness, the behaviour trees and thorns.
 */
namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>Uses every attack of the sample game's monsters in many situations, for example against a hero who dodges, or while the monster dies.</summary>
public sealed class SampleGameMonsterAttackTests
{
    private const int SteadfastBuffId = 1001, StunBuffId = 1011, FrozenBuffId = 1013, InvulnerabilityBuffId = 1028;
    private const int PuffcapId = 1002, LessonPuffcapId = 1007, ElderId = 1006, WardenId = 1101, OldCapId = 1401, CaptainId = 1402, ThornsRegionId = 207;
    /// <summary>
    /// BeforeAttack is -1 so that it never equals a step of the loop in Check, which counts from 0.
    /// AttackSteps is how long each attack is watched, and has to cover the longest one including
    /// late hits.
    /// </summary>
    private const int MaxHp = 1_000_000, BeforeAttack = -1, WindUpStep = 5, AttackSteps = 220;
    /// <summary>
    /// The blocked cells built in StartBattle end at this x position, so a hero at 9.1 has the
    /// obstacle directly behind him.
    /// </summary>
    private const float ObstacleEndX = 9;
    /// <summary>
    /// These names are constants because they are also keys of Attack.Exceptions. A situation with
    /// a differing name would silently miss its exception.
    /// </summary>
    private const string DodgingHero = "hero dodges", FleeingHero = "hero runs away", SteadfastHero = "hero is steadfast", AirborneHero = "hero is in the air";

    /// <summary>What each attack does to a hero who stands in front of the monster, at the given distance in metres.</summary>
    private static readonly Attack[] Attacks =
    [
        new("Barkling_Club", 1001, 30100, 1.3f, "damage"),
        new("Puffcap_Spores", PuffcapId, 30200, 1.2f, "damage Sleep"),
        new("Puffcap_Lob", PuffcapId, 30210, 4.2f, "damage Bane") { IsProjectile = true },
        new("Moth_Dust", 1003, 30300, 4, "damage Blind") { IsProjectile = true },
        new("Moth_Dazzle", 1003, 30310, 1, "damage Chaos"),
        new("Tusker_Charge", 1004, 30400, 4, "damage Fall"),
        new("Lancer_Thrust", 1005, 30500, 2.5f, "damage Bleeding"),
        new("Lancer_Pass", 1005, 30510, 1.5f, "damage Bleeding"),
        new("Elder_Club", ElderId, 30630, 1.3f, "damage"),
        new("Elder_Slam", ElderId, 30600, 2, "damage CoexistStun") { IsSteadfast = true },
        new("Elder_Throw", ElderId, 30610, 1.3f, "damage BeGrabbed damage Float")
        {
            IsSteadfast = true, Exceptions = { [SteadfastHero] = "damage" }, // he cannot be held, so he is not thrown
        },
        new("Elder_Gaze", ElderId, 30620, 4.5f, "damage Stone") { IsSteadfast = true },
        new("Warden_Cleave", WardenId, 31100, 3, "damage") { IsSteadfast = true },
        new("Warden_Slam", WardenId, 31200, 3, "damage Float") { IsSteadfast = true },
        new("Warden_Charge", WardenId, 31300, 6, "damage Fall") { IsSteadfast = true },
        new("Warden_Roar", WardenId, 31400, 6, "Bless Armour") { IsSteadfast = true, AffectsHero = false },
        new("Old cap: Puffcap_Lob", OldCapId, 30210, 4.2f, "damage Bane") { IsProjectile = true },
        new("OldCap_Spores", OldCapId, 32110, 1.3f, "damage Sleep") { IsSteadfast = true },
        new("OldCap_Sow", OldCapId, 32100, 4, "puffcap puffcap puffcap") { IsSteadfast = true, AffectsHero = false },
        new("Captain_Thrust", CaptainId, 32300, 2.5f, "damage Bleeding")
        {
            IsSteadfast = true, Exceptions = { [FleeingHero] = "damage Bleeding" }, // too long and too fast to run away from, but not to run aside
        },
        new("Captain_Pass", CaptainId, 32310, 1.5f, "damage Bleeding"),
        new("Captain_Maelstrom", CaptainId, 32200, 3, "damage damage damage")
        {
            // A dodge avoids only one of the hits. A hero who has fallen down is briefly invulnerable when he gets up.
            IsSteadfast = true, Exceptions = { [DodgingHero] = "damage damage", [AirborneHero] = "damage damage Float" },
        },
        new("Wisp_Spark", 1201, 50100, 4, "damage Electricity") { IsProjectile = true, Exceptions = { [FleeingHero] = "damage Electricity" } },
    ];

    /// <summary>
    /// _failures grows over the whole test, while _effects belongs to the current attack and is
    /// cleared before each one.
    /// </summary>
    private readonly List<string> _failures = [], _effects = [];
    private readonly WarningRecorder _warnings = new();
    private Arena _arena = null!;
    /// <summary>
    /// Stays null in tests that create no monster, which RecordEffects has to allow for.
    /// </summary>
    private BattleMonster _monster = null!;
    /// <summary>The step in which the attack has its first effect if nothing prevents it.</summary>
    private int _firstEffectStep;

    private BattleHero Hero => _arena.Hero;

    [Fact]
    public void AttacksHaveDescribedEffects()
    {
        foreach (var attack in Attacks)
        {
            // A fresh battle per attack keeps leftovers of one attack, such as logged errors, from
            // being reported for the next.
            StartBattle();
            string effects = attack.Effects;
            // What remains if the hero is out of reach, and if the monster is stunned in the
            // wind-up. Warden_Roar, which strengthens the monster itself, keeps its effects in
            // both cases. Barkling_Club loses them in both.
            string withoutHero = attack.AffectsHero ? "" : effects, afterStun = attack.IsSteadfast ? effects : "";

            // Has to stay first: it passes no action, and that is the case in which Check sets
            // _firstEffectStep.
            Check(attack, "hero stands still", effects);
            // The arena reaches from 0 to 30 in x and from -5 to 5 in z, so this is just inside a
            // corner. The next situation puts the monster at x = 29.9 in the opposite one.
            Check(attack, "hero stands in a corner", effects, BeforeAttack, () => PlaceUnits(attack, 0.2f, -4.9f));
            Check(attack, "monster stands at the wall", effects, BeforeAttack, () => PlaceUnits(attack, 29.9f - attack.Distance, 4.9f));
            Check(attack, "hero stands in front of an obstacle", effects, BeforeAttack, () => PlaceUnits(attack, ObstacleEndX + 0.1f, 0));

            // The dodge starts 3 steps early so that the hero is already evading when the effect
            // is due.
            Check(attack, DodgingHero, withoutHero, _firstEffectStep - 3, Dodge);
            Check(attack, FleeingHero, withoutHero, WindUpStep, RunAway);
            Check(attack, "hero is invulnerable", withoutHero, BeforeAttack, () => AddBuff(Hero, InvulnerabilityBuffId));
            Check(attack, SteadfastHero, Remove(effects, "Fall Float BeGrabbed Sleep CoexistStun Stone"), BeforeAttack,
                () => AddBuff(Hero, SteadfastBuffId));
            // The hero is launched by the test itself, so one Float is expected whatever the
            // attack does. The attack's own Fall and Float are taken out first, because a state is
            // recorded once and would otherwise be expected twice.
            Check(attack, AirborneHero, Remove(effects, "Fall Float") + " Float", _firstEffectStep - 4, () => Launch(_monster, Hero));
            Check(attack, "hero is in another layer", withoutHero, BeforeAttack, LeaveLayer);
            Check(attack, "hero leaves the layer", withoutHero, _firstEffectStep - 1, LeaveLayer);
            // With 1,000,000 HP at most, the hero starts at 100,001. Then a single damage is
            // expected even from attacks that hit several times, and none of their debuffs.
            Check(attack, "hero makes his last stand", attack.AffectsHero ? "damage" : effects, BeforeAttack,
                () => Hero.Attr.SetHp(Hero.Attr.GetMaxHp() / 10 + 1));
            Check(attack, "hero dies", withoutHero, _firstEffectStep - 1, () => Hero.ForceKill());

            Check(attack, "monster dies during the wind-up", "", WindUpStep, () => _monster.ForceKill());
            // A projectile already on its way still takes effect after the monster has died. Any
            // other attack ends with the monster.
            Check(attack, "monster dies before the first effect", attack.IsProjectile ? effects : "", _firstEffectStep - 1,
                () => _monster.ForceKill());
            Check(attack, "monster is stunned", afterStun, WindUpStep, () => AddBuff(_monster, StunBuffId));
            Check(attack, "monster is frozen", afterStun, WindUpStep, () => AddBuff(_monster, FrozenBuffId));
            Check(attack, "monster is launched", afterStun, WindUpStep, () => Launch(Hero, _monster));
            // At low HP, the elder plays dead.
            Check(attack, "monster loses most of its HP", attack.MonsterId == ElderId ? "" : effects, WindUpStep, WoundMonster);
            // The second monster adds its hits, as damage is counted per hit. Debuffs and states
            // are recorded once, so they do not double: "damage Sleep" becomes "damage Sleep
            // damage".
            string secondDamage = string.Join(' ', effects.Split(' ').Where(effect => effect == "damage"));
            Check(attack, "two monsters attack", $"{effects} {secondDamage}", WindUpStep, () => AttackFromOtherSide(attack));
            EndBattle();
        }
        Assert.True(_failures.Count == 0, string.Join('\n', _failures));
    }

    /// <summary>
    /// Guards against a monster or skill that is added to the config but not to the table.
    /// Timelines are compared instead of skill ids, so skills sharing a timeline need just one row.
    /// </summary>
    [Fact]
    public void TableContainsAttacksOfAllMonsters()
    {
        StartBattle(); // loads the config tables
        var skills = DataManager.GetContainer<SkillsConfig>();
        var monsters = DataManager.GetContainer<MonstersConfig>().GetDatas().Values.Where(monster => monster.type != (int)MONSTER_TYPE.Invisible);
        // Combines the normal attack with the other skills. A missing skill list counts as empty,
        // and id 0 means no skill.
        var timelines = monsters.SelectMany(monster => (int[])[monster.attackSkillID, .. monster.skillIDs ?? []])
            .Where(id => id != 0).Select(id => skills.GetData(id)!.skillActon);
        Assert.Empty(timelines.Except(Attacks.Select(attack => skills.GetData(attack.SkillId)!.skillActon)));
    }

    /// <summary>A behaviour tree must not start an attack that cannot reach its target.</summary>
    [Theory]
    [InlineData(18, 0, 0.1f)]
    [InlineData(18, 2, 6.5f)]
    [InlineData(29.9f, 4.9f, -0.1f)]
    public void AttacksOfBehaviorTreesHitStandingHero(float heroX, float heroZ, float startDistance)
    {
        // One battle per monster. The first attack of the group serves only to create and place
        // the monster, as the behaviour tree picks its own attacks afterwards.
        foreach (var attacks in Attacks.GroupBy(attack => attack.MonsterId))
        {
            StartBattle();
            ResetUnits(attacks.First());
            _monster.ForceSetPosition(new FVector3(heroX + startDistance, 0, 0), true);
            _monster.AIEnable = true;
            // Several rounds give the behaviour tree the chance to choose different attacks and
            // distances.
            for (int i = 0; i < 6; i++)
                LetAiAttackStandingHero(attacks, new FVector3(heroX, 0, heroZ));
            EndBattle();
        }
        Assert.True(_failures.Count == 0, string.Join('\n', _failures));
    }

    [Theory]
    [InlineData(PuffcapId)]
    [InlineData(LessonPuffcapId)]
    [InlineData(OldCapId)]
    public void SporesAreNotAimedAtSleepingHero(int monsterId)
    {
        const int sleepBuffId = 1014, puffcapSporesId = 30200, oldCapSporesId = 32110;
        StartBattle();
        TestHit.SetMaxAndCurrentHp(Hero, MaxHp);
        _monster = _arena.CreateMonster(monsterId, Hero.GetPosition().fx + 1, isAiEnabled: true);
        _arena.RunSteps(30);
        var casts = new List<int>();
        _monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, args) => casts.Add(args[0].Int));
        // The monster is put back within 1 metre and the sleep renewed in each step. Spores are
        // thus in reach the whole time, and the hero's sleep is the reason left for not using
        // them.
        for (int step = 0; step < 400; step++)
        {
            _monster.ForceSetPosition(Hero.GetPosition() + new FVector3(1f, 0, 0), true);
            BuffControl.TryAddBuff(sleepBuffId, 0, 0, _monster, Hero, false, null);
            _arena.RunSteps();
        }
        Assert.DoesNotContain(casts, id => id is puffcapSporesId or oldCapSporesId);
        EndBattle();
    }

    /// <summary>
    /// HP is in thousandths of the maximum. Walking in costs 40 but does not take the hero below
    /// 100: 500 becomes 460, 110 stops at 100, and 50 stays as it is. Dodging or being in another
    /// layer avoids both damage and slowness.
    /// </summary>
    [Theory]
    [InlineData(500, "walks in", 460, true)]
    [InlineData(110, "walks in", 100, true)]
    [InlineData(50, "walks in", 50, true)]
    [InlineData(500, "dodges through", 500, false)]
    [InlineData(500, "in another layer", 500, false)]
    public void ThornsHurtAndSlowHero(int hpPermille, string situation, int expectedHpPermille, bool isSlowed)
    {
        StartBattle();
        TestHit.SetMaxAndCurrentHp(Hero, MaxHp);
        // The product is calculated as long so that it cannot overflow before the division by
        // 1000.
        Hero.Attr.SetHp((int)(hpPermille * (long)Hero.Attr.GetMaxHp() / 1000));
        Hero.ForceSetPosition(new FVector3(15f, 0, 0), true);
        // The shape is changed in the config entry before the region is created from it, so the
        // test does not depend on the size in the game's data.
        var thorns = DataManager.GetContainer<SceneRegionsConfig>().GetData(ThornsRegionId)!;
        (thorns.shapeType, thorns.shapeParams) = (0, [8000]);
        var region = _arena.Scene.CreateRegion(ThornsRegionId, new FVector3(17f, 0, 0), default)!;
        region.BattleUnitSceneTagData.tag = LayerSceneTag.Layer1;
        _arena.Scene.ApplyHeroToSceneLayer(Hero, situation == "in another layer" ? LayerSceneTag.Layer2 : LayerSceneTag.Layer1, false);
        _arena.RunSteps();
        if (situation == "dodges through")
            Dodge();
        else
            _arena.SendCommand(0, new MoveFrame { Degree = 90_000, IsRun = true });
        // RecordEffects polls the current debuffs, so it has to run after each step to catch a
        // slowness that ends early.
        for (int step = 0; step < 20; step++)
        {
            _arena.RunSteps();
            RecordEffects();
        }
        int hp = (int)Math.Round(Hero.Attr.HP * 1000.0 / Hero.Attr.GetMaxHp());
        // The position check makes sure that the hero really got across. Without it, a hero who
        // did not move would pass the rows that expect no damage.
        Assert.Equal((expectedHpPermille, isSlowed, true), (hp, _effects.Contains("Slow"), Hero.GetPosition().fx > 16.5f));
    }

    private static string Remove(string effects, string removed) =>
        string.Join(' ', effects.Split(' ').Where(effect => !removed.Split(' ').Contains(effect)));

    /// <summary>
    /// Brings the effects into one order, so that two lists are equal if they contain the same
    /// effects equally often. Empty entries are dropped because splitting an empty text yields one.
    /// </summary>
    private static string Sort(IEnumerable<string> effects) => string.Join(' ', effects.Where(effect => effect != "").Order());

    /// <summary>
    /// Joins the abilities a unit currently has into one text, so that two moments can be compared
    /// with a single comparison.
    /// </summary>
    private static string GetAbilities(BattleUnit unit) => string.Join(' ', Enum.GetValues<UNIT_ABILITY_TYPE>().Where(unit.StateController.HasAbility));

    private static void AddBuff(BattleActor unit, int buffId) => BuffControl.TryAddBuff(buffId, 0, 4000, unit, unit, false, null);

    /// <summary>
    /// Throws the target into the air. Used on the hero as well as on the monster, with the other
    /// one as attacker.
    /// </summary>
    private static void Launch(BattleActor attacker, BattleActor target) =>
        TestHit.CreateLaunchHit(1, 4000, (BATTLE_EFFECT_ATTR_TYPE.HardValue, 500)).Apply(attacker, target);

    /// <summary>Lets the monster attack the hero, and checks the effects and that nothing of the attack remains afterwards.</summary>
    /// <param name="actStep">The step of the attack before which <paramref name="act"/> is called, or <see cref="BeforeAttack"/>.</param>
    private void Check(Attack attack, string situation, string expected, int actStep = BeforeAttack, Action? act = null)
    {
        ResetUnits(attack);
        // Taken before the action and the attack, so whatever either of them takes away has to be
        // given back by the end.
        string abilities = GetAbilities(Hero) + GetAbilities(_monster);
        // A set, because the warning check below may find the same problem in many steps.
        var problems = new HashSet<string>();
        if (actStep == BeforeAttack)
            act?.Invoke();
        _monster.FreeSkillBySkillId(attack.SkillId, 0, null);
        for (int step = 0; step < AttackSteps; step++)
        {
            // The action comes before the step is run, so the step with this number already sees
            // its result.
            if (step == actStep)
                act?.Invoke();
            _arena.RunSteps();
            RecordEffects();
            // Moves on until an effect shows up. If steps 0 to 19 have none and step 20 has one,
            // the last value assigned is 20, the number of the step that caused it.
            if (act == null && _effects.Count == 0)
                _firstEffectStep = step + 1;
            // A warning may be visible while some monster is casting. Projectiles are left out
            // here because their mark may outlast the cast, but they have to pass the later check
            // for warnings.
            if (!attack.IsProjectile && _warnings.AreShown && !_arena.Scene.GetAllMonster().Exists(monster => monster.IsOnFreeSkill()))
                problems.Add("a warning remains after the attack");
        }
        // An exception of the table replaces the expected effects of the situation entirely.
        expected = Sort(attack.Exceptions.GetValueOrDefault(situation, expected).Split(' '));
        if (Sort(_effects) != expected)
            problems.Add($"expected '{expected}', but was '{Sort(_effects)}'");

        // Ends the running started by RunAway, as the hero would otherwise never come to rest.
        _arena.SendCommand(0, new MoveStopFrame());
        ReviveHero();
        // A monster killed by the situation cannot return to idle, so then only the hero is
        // examined.
        var units = _monster.IsAlive() ? new BattleActor[] { Hero, _monster } : [Hero];
        // Waits up to 300 steps for falls, stuns and casts to end. The checks after it rely on
        // this, because a unit still in the air or stunned would look like a lasting change.
        if (!_arena.RunStepsUntil(() => units.All(unit => unit.GetCurActionStateId() == ACTION_STATE.Idle), 300))
            problems.Add($"the hero ends in state {Hero.GetCurActionStateId()}, the monster in state {_monster.GetCurActionStateId()}");
        if (units.Length == 2 && GetAbilities(Hero) + GetAbilities(_monster) != abilities)
            problems.Add("abilities of the hero or the monster have changed");
        // Detects units left hanging in the air or pushed into a wall or the obstacle.
        if (units.Any(unit => unit.IsAboveBirthY() || _arena.Scene.BlockData.IsInBlock(unit.GetPosition())))
            problems.Add($"the hero ends at {Hero.GetPosition()}, the monster at {_monster.GetPosition()}");
        if (_warnings.AreShown)
            problems.Add("a warning is never removed");
        // Errors the arena collected count as problems too, even if the effects were right.
        _failures.AddRange(problems.Concat(_arena.Errors).Select(problem => $"{attack.Name}, {situation}: {problem}"));
    }

    private void StartBattle()
    {
        // The level is supplied from memory so that the size of the arena is fixed. The corner and
        // wall positions used by the situations are based on these limits.
        _arena = new Arena(new ArenaSetup
        {
            Files = new MemorySource
            {
                ["Config/LevelScene/Arena.json"] = """
                    { "PrefabPath": "Scene/Arena", "XSize": [0, 30], "YSize": [5, -5], "BirthPosition": [{ "Position": [15, 0, 0] }],
                      "PhaseGroups": [{ "Phases": [{}] }], "SubPrefabPath": "Scene/Arena", "SceneVisibleType": "day", "SubSceneVisibleType": "night" }
                    """,
            },
        });
        _arena.Scene.SetSceneVisibleState(true);
        var blocks = _arena.Scene.BlockData;
        // Blocks cells at intervals of 0.1 for x from 8 to 9 and z from -1 to 1. Units placed at x
        // = 18 keep well clear of it.
        for (float z = -1; z < 1; z += 0.1f)
            for (float x = ObstacleEndX - 1; x < ObstacleEndX; x += 0.1f)
                blocks.SetBlock(blocks.CalGridByPosition(new FVector3(x, 0, z)), true);
        Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, (_, args) =>
        {
            // Hits without a skill are ignored, so the damage list counts hits of attacks and not
            // other injuries.
            if (args[0].As<AttackInfo>()!.SkillId != 0)
                _effects.Add("damage");
        });
        _warnings.Install();
    }

    /// <summary>
    /// The views are installed globally, so they have to be removed before the next battle installs
    /// its own.
    /// </summary>
    private void EndBattle()
    {
        _arena.LeaveBattle();
        BattleView.Uninstall();
    }

    private void LetAiAttackStandingHero(IEnumerable<Attack> attacks, FVector3 heroPosition)
    {
        Hero.ForceSetPosition(heroPosition, true);
        _arena.RunSteps();
        _monster.Agent!.Action_SetCustomField("flood", 1); // lets the captain use the maelstrom
        // A monster that does not attack within 600 steps is noted as a failure, and the test goes
        // on with the next round.
        if (!_arena.RunStepsUntil(() => _monster.IsOnFreeSkill(), 600))
        {
            _failures.Add($"{_monster.monsterData.config.name} does not attack");
            return;
        }
        // Looks up what the behaviour tree has chosen. First throws if the attack is missing from
        // the table.
        var attack = attacks.First(attack => attack.SkillId == _monster.SkillController.m_CurFreeSkill!.RealSkillId);
        var offset = _monster.GetPosition() - Hero.GetPosition();
        // The AI is switched off during the attack, so that the hits observed belong to this cast
        // and not to another one. It is switched on again below for the next round.
        _monster.AIEnable = false;
        _effects.Clear();
        for (int step = 0; step < 100; step++)
        {
            _arena.RunSteps();
            RecordEffects();
        }
        if (attack.AffectsHero && !_effects.Contains("damage"))
            _failures.Add($"{attack.Name} misses a hero who stands at {heroPosition}. The monster is {offset} away.");
        ReviveHero();
        _monster.AIEnable = true;
    }

    private void ResetUnits(Attack attack)
    {
        // The step after the removal lets the scene process it before a new monster is created,
        // including summoned puffcaps and the second attacker of an earlier situation.
        _arena.Scene.GetAllMonster().ForEach(monster => monster.Remove());
        _arena.RunSteps();
        TestHit.SetMaxAndCurrentHp(Hero, MaxHp);
        // Undoes LeaveLayer, since the monster is created in Layer1 and could not reach him
        // elsewhere.
        _arena.Scene.ApplyHeroToSceneLayer(Hero, LayerSceneTag.Layer1, false);
        _monster = CreateMonster(attack);
        PlaceUnits(attack, 18, 0);
        // The monster stands at a larger x, so the hero is turned to face it. A dodge or a hit
        // would otherwise depend on the previous situation.
        if (Hero.GetFaceDirection() < 0)
            Hero.ChangeFaceDirection();
        // Comes last, so that nothing recorded during the reset is counted for the attack.
        _effects.Clear();
    }

    private void ReviveHero()
    {
        if (Hero.IsDead())
            Hero.Rebirth();
        Hero.BuffController.ForceRemoveAllBuffs();
    }

    /// <summary>Creates a monster that faces left and never misses.</summary>
    private BattleMonster CreateMonster(Attack attack)
    {
        var monster = _arena.CreateMonster(attack.MonsterId, 0);
        // Skips whatever state the monster is created in, so it can be told to attack right away.
        monster.ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
        monster.BattleUnitSceneTagData.tag = LayerSceneTag.Layer1;
        TestHit.SetMaxAndCurrentHp(monster, MaxHp);
        monster.Attr.SetOriginProperty((int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.DexRate, new FFactor(5000L));
        return monster;
    }

    /// <summary>
    /// For effects that are polled and therefore seen again in each step. Damage and puffcaps
    /// bypass this method, because their number matters.
    /// </summary>
    private void AddEffect(string effect)
    {
        if (!_effects.Contains(effect))
            _effects.Add(effect);
    }

    private void RecordEffects()
    {
        if (Hero.GetCurActionStateId() is ACTION_STATE.Float or ACTION_STATE.Fall or ACTION_STATE.BeGrabbed)
            AddEffect(Hero.GetCurActionStateId().ToString());
        // Limited to debuffs, so that beneficial buffs given to the hero by a situation do not
        // appear among the effects.
        foreach (var buff in Hero.BuffController.GetAllBuffs().Where(buff => buff.config.category == (int)BUFF_CATEGORY.Debuff))
            AddEffect(((BUFF_TYPE)buff.config.buffType).ToString());
        if (_monster == null)
            return;
        foreach (var type in new[] { BUFF_TYPE.Bless, BUFF_TYPE.Armour }.Where(type => _monster.BuffController.HasBuff((int)type)))
            AddEffect(type.ToString());
        // An enabled AI marks a summoned monster that has not been counted yet. Switching it off
        // counts it once and also keeps it from attacking the hero during the check. The tested
        // monster must therefore have its AI off while effects are recorded.
        foreach (var summoned in _arena.Scene.GetAllMonster().Where(monster => monster.AIEnable))
        {
            summoned.AIEnable = false;
            // Puffcaps of the second attacker have another master and are left out, which is why
            // two monsters sowing still yield three.
            if (summoned.MasterId == _monster.EntityIndex && summoned.monsterData.config.id == PuffcapId)
                _effects.Add("puffcap");
        }
    }

    private void PlaceUnits(Attack attack, float heroX, float z)
    {
        Hero.ForceSetPosition(new FVector3(heroX, 0, z), true);
        _monster.ForceSetPosition(new FVector3(heroX + attack.Distance, 0, z), true);
    }

    private void Dodge() => _arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = 8, Action = FREE_SKILL_ACTION.Press });

    /// <summary>
    /// Runs towards -x, directly away from the monster on the right.
    /// </summary>
    private void RunAway() => _arena.SendCommand(0, new MoveFrame { Degree = 270_000, IsRun = true });

    private void LeaveLayer() => _arena.Scene.ApplyHeroToSceneLayer(Hero, LayerSceneTag.Layer2, false);

    /// <summary>
    /// Sets 166,666 HP and then lands a hit of 50,000, so the monster is struck while it is already
    /// badly wounded.
    /// </summary>
    private void WoundMonster()
    {
        _monster.Attr.SetHp(MaxHp / 6);
        new TestHit(MaxHp / 20).Apply(Hero, _monster);
    }

    /// <summary>
    /// Mirrors the first monster to the left of the hero. The new monster faces left, so it has to
    /// be turned towards him. It begins at the wind-up step, 5 steps after the first.
    /// </summary>
    private void AttackFromOtherSide(Attack attack)
    {
        var other = CreateMonster(attack);
        other.ForceSetPosition(Hero.GetPosition() - new FVector3(attack.Distance, 0, 0), true);
        other.ChangeFaceDirection();
        other.FreeSkillBySkillId(attack.SkillId, 0, null);
    }

    private sealed record Attack(string Name, int MonsterId, int SkillId, float Distance, string Effects)
    {
        /// <summary>
        /// False for attacks that strengthen the monster or summon others. Their effects are
        /// expected even if the hero is dead or out of reach.
        /// </summary>
        public bool AffectsHero { get; init; } = true;
        /// <summary>Other effects that the attack has on purpose in some situations.</summary>
        public Dictionary<string, string> Exceptions { get; } = [];
        /// <summary>Whether the attack continues without the monster once the projectile has been fired.</summary>
        public bool IsProjectile { get; init; }
        /// <summary>Whether hits and stuns cannot interrupt the attack.</summary>
        public bool IsSteadfast { get; init; }
    }

    /// <summary>Records which attack warnings are shown: marks on the ground, and exclamation marks above monsters.</summary>
    private sealed class WarningRecorder : IEffectManager, IUnitViews
    {
        private readonly List<SceneObject> _marks = [];
        private readonly List<ExclamationMark> _exclamationMarks = [];

        /// <summary>
        /// Marks are removed from the list when released, whereas exclamation marks stay in theirs
        /// and are judged by whether they are active.
        /// </summary>
        public bool AreShown => _marks.Count > 0 || _exclamationMarks.Exists(mark => mark.IsActive);

        /// <summary>
        /// Clears what an earlier battle left, then registers this object for effects and unit
        /// views. The remaining views do nothing.
        /// </summary>
        public void Install()
        {
            _marks.Clear();
            _exclamationMarks.Clear();
            var noView = new NoBattleView();
            BattleView.Install(noView, noView, this, noView, this);
        }

        /// <summary>
        /// Each effect gets an object, as the caller expects one, but just those under "Warn/" are
        /// tracked.
        /// </summary>
        public SceneObject SpawnEffect(string name, bool controlLife, int effQualityLevel)
        {
            var effect = new SceneObject(name);
            if (name.StartsWith("Warn/", StringComparison.Ordinal))
                _marks.Add(effect);
            return effect;
        }

        /// <summary>
        /// Releasing an effect that is not tracked changes nothing, because List.Remove ignores
        /// unknown items.
        /// </summary>
        public void Release(SceneObject? effect) => _marks.Remove(effect!);

        public UnitHud? CreateHud(UnitHudManager manager, HUD_TYPE type)
        {
            if (type != HUD_TYPE.WarnExMark)
                return null;
            _exclamationMarks.Add(new ExclamationMark());
            return _exclamationMarks[^1];
        }

        /// <summary>
        /// Starts inactive, so that creating the mark does not yet count as a warning.
        /// </summary>
        private sealed class ExclamationMark() : UnitHud(new SceneObject("ExclamationMark") { Active = false });
    }
}
