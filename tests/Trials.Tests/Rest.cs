using System.Runtime.CompilerServices;
using Netprotocol;

namespace Frameward.Trials.Tests;

/// <summary>What must hold when all is quiet, whatever the content is: every hero is as it was at its birth, and does what its player wants.</summary>
public sealed class Rest
{
    private const int LongestUnrest = 500;

    private readonly TrialBattle _battle;
    private readonly int _number;
    private readonly Dictionary<BattleHero, (Dictionary<string, string> Attributes, string Skills)> _births = [];

    /// <summary>Takes down how the heroes are at the start of a battle.</summary>
    public Rest(TrialBattle battle, int number)
    {
        (_battle, _number) = (battle, number);
        ComesToRest("at the start");
        foreach (var hero in battle.Heroes)
            _births[hero] = (Attributes(hero), Skills(hero));
    }

    /// <summary>What did not hold. The first is mostly the cause of the others.</summary>
    public List<string> Faults { get; } = [];

    public void Check(string when)
    {
        var gone = _battle.Arena.Scene.GetAllMonster().FindAll(monster => !monster.IsAlive());
        ComesToRest(when);
        foreach (var hero in _battle.Heroes)
        {
            IsVisible(hero, when);
            HasItsOwnSize(hero, when);
            StandsOnTheGround(hero, when);
            StandsInTheRoom(hero, when);
            ReachesItsPlaceOfBirth(hero, when);
            HasAllAbilities(hero, when);
            HasTheAttributesOfItsBirth(hero, when);
            HasTheSkillsOfItsBirth(hero, when);
        }
        RunsBothWays(when);
        NoRegionHoldsTheGone(gone, when);
        CastsFromEachButton(when);
    }

    /// <summary>Heroes can go to every monster, once they have broken the crates, so that a room can be won.</summary>
    public void CrowdCanBeReached()
    {
        Await(NoCrateIsLeft);
        foreach (var monster in _battle.Arena.Scene.GetAllMonster())
            if (monster.IsAlive() && !HasAWayToABirth(monster, 0))
                Fail("in a fight", $"{monster.monsterData.config.name} stands at {monster.GetPosition()}, where no hero can go");
    }

    public void BattleEnds()
    {
        BattleManager.Instance.SendPhaseCustomPreEvent(Themes.Ground.End);
        if (!Await(() => BattleManager.Instance.IsSendFinishBattle()))
            Fail("in the end", "the battle goes on");
    }

    private void ComesToRest(string when)
    {
        Await(() => !_battle.HasPlans && NoCrateIsLeft() && _battle.Heroes.TrueForAll(hero => Unrest(hero) == null));
        AreAtRest(when);
    }

    /// <summary>Heroes could break them. Creators may put down others at any time, also on a hero.</summary>
    private bool NoCrateIsLeft()
    {
        var crates = _battle.Arena.Scene.GetAllDestructible();
        crates.ForEach(crate => crate.ReadyRemove());
        return crates.Count == 0;
    }

    private void AreAtRest(string when)
    {
        foreach (var hero in _battle.Heroes)
            if (Unrest(hero) is { } unrest)
                Fail(when, unrest, hero, nameof(ComesToRest));
    }

    private void IsVisible(BattleHero hero, string when)
    {
        if (!hero.Avatar.IsShow)
            Fail(when, "is hidden", hero);
    }

    private void HasItsOwnSize(BattleHero hero, string when)
    {
        if (!_battle.Content.ChangesSizesForGood && hero.GetScale() != FVector3.one || hero.Avatar.ScalePercent != 100)
            Fail(when, $"is {hero.GetScale()} times its size, shown at {hero.Avatar.ScalePercent} %", hero);
    }

    private void StandsOnTheGround(BattleHero hero, string when)
    {
        if (hero.GetPosition().y != 0 || hero.StateController.IgnoreGravity())
            Fail(when, $"hangs at a height of {hero.GetPosition().y}", hero);
    }

    private void StandsInTheRoom(BattleHero hero, string when)
    {
        if (hero.CurScene.BlockData.IsInBlock(hero.GetPosition()))
            Fail(when, $"stands at {hero.GetPosition()}, where nobody can", hero);
    }

    private void ReachesItsPlaceOfBirth(BattleHero hero, string when)
    {
        if (!HasAWayToABirth(hero, hero.GetSeat()))
            Fail(when, $"has no way from {hero.GetPosition()} to where its seat is born", hero);
    }

    /// <summary>A region forgets whoever is gone, so that it can come to rest itself.</summary>
    private void NoRegionHoldsTheGone(List<BattleMonster> gone, string when)
    {
        foreach (var region in _battle.Arena.Scene.GetGlobalEntityList().OfType<BattleRegion>())
            if (gone.Find(region.InRange) is { } monster)
                Fail(when, $"region {region.RegionConfig.id} holds {monster.monsterData.config.name}");
    }

    private void HasAllAbilities(BattleHero hero, string when)
    {
        UNIT_ABILITY_TYPE[] lost =
            [.. Enum.GetValues<UNIT_ABILITY_TYPE>().Where(ability => ability != UNIT_ABILITY_TYPE.MAX && !hero.StateController.HasAbility(ability))];
        if (lost.Length > 0)
            Fail(when, $"cannot {string.Join(", ", lost)}", hero);
    }

    private void HasTheAttributesOfItsBirth(BattleHero hero, string when)
    {
        var now = Attributes(hero);
        string[] changed = [.. _births[hero].Attributes.Where(was => now[was.Key] != was.Value).Select(was => $"{was.Key} {was.Value} -> {now[was.Key]}")];
        if (changed.Length > 0)
            Fail(when, string.Join(", ", changed), hero);
    }

    private void HasTheSkillsOfItsBirth(BattleHero hero, string when)
    {
        if (Skills(hero) != _births[hero].Skills)
            Fail(when, $"has the skills {Skills(hero)}, not {_births[hero].Skills}", hero);
    }

    private void RunsBothWays(string when)
    {
        foreach (int side in (int[])[1, -1])
        {
            var heroes = _battle.Heroes.FindAll(CouldRun);
            // Towards the middle first, so that no wall is in the way
            var ways = heroes.ConvertAll(hero => hero.GetPosition().x < hero.CurScene.BlockData.GetCenterX() ? side : -side);
            var from = heroes.ConvertAll(hero => hero.GetPosition().x);
            for (int i = 0; i < ways.Count; i++)
                _battle.Arena.Command(heroes[i].GetSeat(), new MoveFrame { Degree = ways[i] * 90_000, IsRun = true });
            var stopped = new HashSet<BattleHero>();
            for (int step = 0; step < 10; step++)
            {
                _battle.Step();
                stopped.UnionWith(heroes.Where(hero => !CouldRun(hero) || Strides.IsCarriedOn(hero)));
            }
            for (int i = 0; i < ways.Count; i++)
                if (ways[i] * (heroes[i].GetPosition().x - from[i]) <= 0 && !stopped.Contains(heroes[i]) && !StandsBeforeAWall(heroes[i], ways[i]))
                    Fail(when, $"does not run to the {(ways[i] > 0 ? "right" : "left")}", heroes[i]);
        }
        foreach (var hero in _battle.Heroes)
            _battle.Arena.Command(hero.GetSeat(), new MoveStopFrame());
    }

    private void CastsFromEachButton(string when)
    {
        foreach (int slot in Themes.Skills.Slots)
        {
            foreach (var hero in _battle.Heroes)
                hero.Attr.ResetHpAndMp(); // some buffs hurt their own caster
            Await(() => _battle.Heroes.TrueForAll(hero => Unrest(hero) == null && !CoolsDown(hero.GetComboSkill(slot)!)));
            AreAtRest(when);
            var before = _battle.Heroes.ConvertAll(hero => Describe(hero.GetComboSkill(slot)!));
            var answered = new HashSet<BattleHero>();
            Press(FREE_SKILL_ACTION.Press);
            Look();
            for (int i = 0; i < 4; i++)
            {
                _battle.Step();
                Look();
            }
            Press(FREE_SKILL_ACTION.Up);
            _battle.Step();
            Look();
            for (int i = 0; i < before.Count; i++)
                if (!answered.Contains(_battle.Heroes[i]))
                    Fail(when, $"button {slot} does nothing: {before[i]}", _battle.Heroes[i]);

            void Look() => answered.UnionWith(_battle.Heroes.Where((hero, i) =>
                hero.SkillController.CurFreeComboSkill?.SlotId == slot || Describe(hero.GetComboSkill(slot)!) != before[i]
                || !CouldRun(hero) || !hero.StateController.CanAttack())); // a cast that was over within the step, or another's that has caught him

            void Press(FREE_SKILL_ACTION action)
            {
                foreach (var hero in _battle.Heroes)
                    _battle.Arena.Command(hero.GetSeat(), new FreeSkillFrame { SkillSlotId = slot, Action = action });
            }
        }
        ComesToRest(when);
    }

    /// <summary>What a hero still does or has; null when it is at rest.</summary>
    private static string? Unrest(BattleHero hero)
    {
        if (hero.GetCurActionStateId() != ACTION_STATE.Idle)
            return $"stays in {hero.GetCurActionStateId()}";
        if (hero.IsAboveBirthY())
            return "is in the air"; // who is let go of up there falls in Idle
        if (hero.SkillController.IsPlaySkillAction())
            return $"still plays {hero.SkillController.GetSkillActionName()}";
        if (hero.BuffController.GetAllBuffs() is [var buff, ..])
            return $"keeps buff {buff.configId} of the kind {buff.buffType}";
        var scripts = hero.PandoraController.GetAllPandoraScripts();
        if (scripts.Find(script => script.ScriptName.StartsWith(Themes.Scripts.Name, StringComparison.Ordinal)) is { } script)
            return $"keeps the script {script.ScriptName}";
        if (hero.CurScene.GetGlobalEntityList().Exists(entity => entity is BattleAdsorb))
            return "can be sucked in";
        return hero.CurScene.GetAllMonster().Find(monster => monster.IsAlive()) is { } other ? $"is not alone: {other.monsterData.config.name} lives" : null;
    }

    /// <summary>No wall lies between an actor and the place where a seat is born.</summary>
    private static bool HasAWayToABirth(BattleActor actor, int seat)
    {
        var blocks = actor.CurScene.BlockData;
        actor.CurScene.GetUnitBirthTransformInfo(seat, out var birth, out _);
        var reached = new HashSet<BlockGrid>();
        var ahead = new Queue<BlockGrid>([blocks.CalGridByPosition(actor.GetPosition())]);
        while (ahead.TryDequeue(out var cell))
            if (!blocks.IsInBlock(cell) && reached.Add(cell))
                foreach (var (x, z) in ((int, int)[])[(1, 0), (-1, 0), (0, 1), (0, -1)])
                    ahead.Enqueue(new BlockGrid(cell.x + x, cell.y + z));
        return reached.Contains(blocks.CalGridByPosition(birth));
    }

    /// <summary>Not one that is held, as a region may do to a hero at any time.</summary>
    private static bool CouldRun(BattleHero hero) =>
        hero.StateController.CanMove() && hero.GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run;

    private static bool StandsBeforeAWall(BattleHero hero, int side) =>
        hero.CurScene.BlockData.IsInBlock(hero.GetPosition() + new FVector3(side * 5000, 0, 0));

    /// <summary>The source of a follow-up can cool down by itself.</summary>
    private static bool CoolsDown(BattleComboSkill button) => button.m_IsCoolDown || button.GetNextPhaseSkill() is { m_IsCoolDown: true };

    private static string Describe(BattleComboSkill button)
    {
        string does = button.m_IsCoolDown ? "cools down" : button.m_ComboChecking ? "waits for the next press" : "ready";
        return $"phase {button.FreePhase} of {button.GetSkillCount()}, {does}";
    }

    private static Dictionary<string, string> Attributes(BattleHero hero)
    {
        var sheet = DataManager.GetContainer<AttributeListingsConfig>().GetDatas()
            .Where(row => (row.id, row.subId) != Themes.Buffs.TransferTarget) // a point of rounding may stay in it
            .ToDictionary(row => $"{(BATTLE_ATTR_TYPE)row.id} {row.subId}", row => hero.Attr.GetValue(row.id, row.subId).ToString());
        sheet["running speed"] = hero.GetRunSpeedPerSecond().ToString();
        return sheet;
    }

    private static string Skills(BattleHero hero)
    {
        var skills = new List<int>();
        foreach (var (_, button) in hero.GetAllCombos())
            skills.AddRange(button.GetAllSkills().Select(skill => skill.RealSkillId));
        return string.Join(' ', skills);
    }

    /// <summary>Whoever falls meanwhile is raised: a party that lies dead for long has lost.</summary>
    private bool Await(Func<bool> holds)
    {
        for (int i = 0; i < LongestUnrest && !holds(); i++)
        {
            foreach (var hero in _battle.Heroes)
                if (hero.IsDead())
                    _battle.Arena.Command(hero.GetSeat(), new PlayerRebornFrame { TargetUid = hero.GetUid() });
            _battle.Step();
        }
        return holds();
    }

    private void Fail(string when, string what, BattleHero? hero = null, [CallerMemberName] string check = "") =>
        Faults.Add($"{check}: battle {_number}, step {_battle.Arena.StepsRun}, {when}: {(hero == null ? "" : $"hero {hero.GetSeat()} ")}{what}");
}
