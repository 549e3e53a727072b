/*
 * Compares the heroes of a battle with the state they had before the random events, and tests
 * whether they still obey commands. The constructor waits for idle heroes and takes the snapshot,
 * so it has to run first; CheckAll waits again, compares, and then sends move and skill commands.
 * All waiting goes through RunStepsUntil, which advances the shared battle and revives heroes, so
 * calling a check changes the course of the battle. Problems do not throw but are collected as
 * text in Errors, which the caller has to inspect after the last call.
 */
using System.Runtime.CompilerServices;
using Frameward.RandomBattles.Tests.Generators;
using Netprotocol;

namespace Frameward.RandomBattles.Tests;

/// <summary>Checks that all heroes return to their initial state and react to commands after the random events.</summary>
public sealed class HeroStateChecker
{
    /// <summary>
    /// Limits a single call of RunStepsUntil, not a whole check. CheckAll waits several times, so
    /// it can take a multiple of this number of steps.
    /// </summary>
    private const int MaxWaitSteps = 500;

    private readonly RandomBattleRun _battle;
    private readonly int _battleNumber;
    /// <summary>
    /// Filled only in the constructor. The later comparisons look heroes up by key, so a hero that
    /// joined the battle afterwards would cause an exception.
    /// </summary>
    private readonly Dictionary<BattleHero, (Dictionary<string, string> Attributes, string Skills)> _initialStates = [];

    /// <summary>Saves the initial state of all heroes. Create the checker before the random events start.</summary>
    public HeroStateChecker(RandomBattleRun battle, int number)
    {
        (_battle, _battleNumber) = (battle, number);
        // Wait before taking the snapshot, because buffs that are still active could distort the
        // saved values. A hero that does not become idle adds an error, but its state is saved
        // anyway.
        WaitUntilHeroesAreIdle("at the start");
        foreach (var hero in battle.Heroes)
            _initialStates[hero] = (GetAttributes(hero), FormatSkillIds(hero));
    }

    /// <summary>All errors that were found. Usually, the first error is the cause of the others.</summary>
    public List<string> Errors { get; } = [];

    /// <summary>
    /// Runs all checks and adds their errors under the given phase name. Living monsters count as a
    /// reason for not being idle, so random activity should be stopped before this call.
    /// </summary>
    public void CheckAll(string phase)
    {
        // Taken before the wait, so monsters that die while waiting are not part of the later
        // region check.
        var deadMonsters = _battle.Arena.Scene.GetAllMonster().FindAll(monster => !monster.IsAlive());
        WaitUntilHeroesAreIdle(phase);
        foreach (var hero in _battle.Heroes)
        {
            // The checks in this loop run no steps, so they all see the same moment of the battle.
            CheckVisibility(hero, phase);
            CheckScale(hero, phase);
            CheckIsOnGround(hero, phase);
            CheckPosition(hero, phase);
            CheckPathToSpawnPoint(hero, phase);
            CheckAbilities(hero, phase);
            CheckAttributes(hero, phase);
            CheckSkills(hero, phase);
        }
        // Checks that send commands come after the comparisons, because they move the heroes and
        // put skills on cooldown.
        CheckHeroesCanRun(phase);
        CheckRegionsContainNoDeadMonsters(deadMonsters, phase);
        CheckSkillButtons(phase);
    }

    /// <summary>Removes all crates, and then checks that heroes can reach every monster.</summary>
    public void RemoveCratesAndCheckPaths()
    {
        // The condition itself removes the crates. It is met once a call finds none left. The
        // result is ignored, so the paths are checked even if crates remain after the last step.
        RunStepsUntil(() => RemoveCrates() == 0);
        foreach (var monster in _battle.Arena.Scene.GetAllMonster())
            if (monster.IsAlive() && !HasPathToSpawnPoint(monster, 0))
                AddError("during the fight", $"heroes cannot reach {monster.monsterData.config.name} at {monster.GetPosition()}");
    }

    /// <summary>
    /// Sends the event that ends the battle, and then runs steps until the battle manager reports
    /// the end. Adds an error if that takes more than MaxWaitSteps steps.
    /// </summary>
    public void EndBattle()
    {
        BattleManager.Instance.SendPhaseCustomPreEvent(Generators.BasicContentGenerator.EndBattleEventName);
        if (!RunStepsUntil(() => BattleManager.Instance.IsSendFinishBattle()))
            AddError("at the end", "the battle does not end");
    }

    private void WaitUntilHeroesAreIdle(string phase)
    {
        // The order of the conditions matters: crates are not removed while scheduled actions are
        // pending, and heroes are only examined in a step that found no crates.
        RunStepsUntil(() => !_battle.HasScheduledActions && RemoveCrates() == 0
            && _battle.Heroes.TrueForAll(hero => GetBusyReason(hero) == null));
        // The result of the wait is not needed, because this call determines again which heroes
        // are busy and reports the reason for each.
        CheckHeroesAreIdle(phase);
    }

    /// <summary>Removes all crates and returns how many there were. Call this method repeatedly, because spawners can place new crates at any time.</summary>
    private int RemoveCrates()
    {
        var crates = _battle.Arena.Scene.GetAllDestructible();
        crates.ForEach(crate => crate.ReadyRemove());
        return crates.Count;
    }

    private void CheckHeroesAreIdle(string phase)
    {
        // Passes the name of the waiting method explicitly, so that errors appear under that name
        // even when CheckSkillButtons calls this method directly.
        foreach (var hero in _battle.Heroes)
            if (GetBusyReason(hero) is { } reason)
                AddError(phase, reason, hero, nameof(WaitUntilHeroesAreIdle));
    }

    private void CheckVisibility(BattleHero hero, string phase)
    {
        if (!hero.Avatar.IsShow)
            AddError(phase, "is hidden", hero);
    }

    private void CheckScale(BattleHero hero, string phase)
    {
        // The && binds more tightly than the ||. Permanent scale changes therefore only excuse the
        // logical scale, while the displayed scale must be 100 % in every battle.
        if (!_battle.Content.HasPermanentScaleChanges && hero.GetScale() != FVector3.one || hero.Avatar.ScalePercent != 100)
            AddError(phase, $"has the wrong scale: {hero.GetScale()}, displayed at {hero.Avatar.ScalePercent} %", hero);
    }

    private void CheckIsOnGround(BattleHero hero, string phase)
    {
        // A hero at height 0 is also reported if it ignores gravity, because it would not fall
        // back after being lifted.
        if (hero.GetPosition().y != 0 || hero.StateController.IgnoreGravity())
            AddError(phase, $"is not on the ground, but at a height of {hero.GetPosition().y}", hero);
    }

    private void CheckPosition(BattleHero hero, string phase)
    {
        if (hero.CurScene.BlockData.IsInBlock(hero.GetPosition()))
            AddError(phase, $"is inside a wall at {hero.GetPosition()}", hero);
    }

    private void CheckPathToSpawnPoint(BattleHero hero, string phase)
    {
        if (!HasPathToSpawnPoint(hero, hero.GetSeat()))
            AddError(phase, $"has no path from {hero.GetPosition()} to its spawn position", hero);
    }

    /// <summary>Checks that no region still contains a dead monster, because that could keep the region active forever.</summary>
    private void CheckRegionsContainNoDeadMonsters(List<BattleMonster> deadMonsters, string phase)
    {
        // Find returns only the first match, so a region with three dead monsters adds one error,
        // not three.
        foreach (var region in _battle.Arena.Scene.GetGlobalEntityList().OfType<BattleRegion>())
            if (deadMonsters.Find(region.InRange) is { } monster)
                AddError(phase, $"region {region.RegionConfig.id} still contains the dead monster {monster.monsterData.config.name}");
    }

    private void CheckAbilities(BattleHero hero, string phase)
    {
        UNIT_ABILITY_TYPE[] disabledAbilities =
            [.. Enum.GetValues<UNIT_ABILITY_TYPE>().Where(ability => ability != UNIT_ABILITY_TYPE.MAX && !hero.StateController.HasAbility(ability))];
        if (disabledAbilities.Length > 0)
            AddError(phase, $"has disabled abilities: {string.Join(", ", disabledAbilities)}", hero);
    }

    private void CheckAttributes(BattleHero hero, string phase)
    {
        var now = GetAttributes(hero);
        // Both dictionaries get their keys from the same config table, so every saved key is
        // expected in the current values. An entry in the message looks like "running speed 3000
        // -> 2400".
        string[] changed = [.. _initialStates[hero].Attributes.Where(was => now[was.Key] != was.Value)
            .Select(was => $"{was.Key} {was.Value} -> {now[was.Key]}")];
        if (changed.Length > 0)
            AddError(phase, $"has changed attributes: {string.Join(", ", changed)}", hero);
    }

    private void CheckSkills(BattleHero hero, string phase)
    {
        // The ids are compared as one string, so a different order of the same skills is an error
        // too.
        if (FormatSkillIds(hero) != _initialStates[hero].Skills)
            AddError(phase, $"has the skills {FormatSkillIds(hero)}, not {_initialStates[hero].Skills}", hero);
    }

    private void CheckHeroesCanRun(string phase)
    {
        // Two passes in opposite directions. With side 1, heroes left of the centre run right and
        // the others run left; with side -1, each turns around.
        foreach (int side in (int[])[1, -1])
        {
            // Chosen again for each pass, because a hero may have lost or regained the ability to
            // run. The lists below share the indices of this list.
            var heroes = _battle.Heroes.FindAll(CanRun);
            // Run towards the centre of the room first to avoid the outer walls.
            var directions = heroes.ConvertAll(hero => hero.GetPosition().x < hero.CurScene.BlockData.GetCenterX() ? side : -side);
            var startPositions = heroes.ConvertAll(hero => hero.GetPosition().x);
            for (int i = 0; i < directions.Count; i++)
                _battle.Arena.SendCommand(heroes[i].GetSeat(), new MoveFrame { Degree = directions[i] * 90_000, IsRun = true });
            // Heroes that were interrupted in at least one step. They are collected after each
            // step, because an interruption may be over by the last one.
            var stopped = new HashSet<BattleHero>();
            for (int step = 0; step < 10; step++)
            {
                _battle.RunStep();
                stopped.UnionWith(heroes.Where(hero => !CanRun(hero) || MovementChecker.IsMovedBySkill(hero)));
            }
            // The product is the distance covered in the intended direction. From x = 4000 to 3400
            // with direction -1 it is -1 * -600 = 600, which passes. Zero or less is an error,
            // unless the hero was interrupted or now has a wall ahead.
            for (int i = 0; i < directions.Count; i++)
                if (directions[i] * (heroes[i].GetPosition().x - startPositions[i]) <= 0 && !stopped.Contains(heroes[i])
                    && !HasWallAhead(heroes[i], directions[i]))
                    AddError(phase, $"does not run to the {(directions[i] > 0 ? "right" : "left")}", heroes[i]);
        }
        // Without a stop command, heroes could keep running and would not reach the idle state
        // that the next check waits for. It goes to all heroes, including those that could not
        // run.
        foreach (var hero in _battle.Heroes)
            _battle.Arena.SendCommand(hero.GetSeat(), new MoveStopFrame());
    }

    private void CheckSkillButtons(string phase)
    {
        // Tests one slot at a time, for all heroes at once. Every hero must have a combo skill in
        // each slot, because the lookups below do not handle null.
        foreach (int slot in Generators.SkillGenerator.Slots)
        {
            foreach (var hero in _battle.Heroes)
                hero.Attr.ResetHpAndMp(); // some buffs damage their owner
            // Also waits for the cooldown of this slot, because a button on cooldown might not
            // respond. The check after it reports only busy heroes, not remaining cooldowns.
            RunStepsUntil(() => _battle.Heroes.TrueForAll(hero => GetBusyReason(hero) == null && !IsOnCooldown(hero.GetComboSkill(slot)!)));
            CheckHeroesAreIdle(phase);
            // Indexed like the hero list, so the order of the heroes must not change until the
            // responses are evaluated.
            var before = _battle.Heroes.ConvertAll(hero => DescribeButtonState(hero.GetComboSkill(slot)!));
            var respondingHeroes = new HashSet<BattleHero>();
            PressButtons(FREE_SKILL_ACTION.Press);
            // Responses are recorded right after the press and after every step, because a short
            // reaction could begin and end between two distant samples.
            RecordResponses();
            for (int i = 0; i < 4; i++)
            {
                _battle.RunStep();
                RecordResponses();
            }
            PressButtons(FREE_SKILL_ACTION.Up);
            _battle.RunStep();
            RecordResponses();
            for (int i = 0; i < before.Count; i++)
                if (!respondingHeroes.Contains(_battle.Heroes[i]))
                    AddError(phase, $"button {slot} does nothing: {before[i]}", _battle.Heroes[i]);

            // A hero has responded if it casts the skill of this slot or if its button text
            // differs from the one before the press, for example "ready" became "on cooldown". One
            // such sample is enough.
            void RecordResponses() => respondingHeroes.UnionWith(_battle.Heroes.Where((hero, i) =>
                hero.SkillController.CurFreeComboSkill?.SlotId == slot || DescribeButtonState(hero.GetComboSkill(slot)!) != before[i]
                // Do not report heroes that cannot act, for example because they were just hit.
                || !CanRun(hero) || !hero.StateController.CanAttack()));

            void PressButtons(FREE_SKILL_ACTION action)
            {
                foreach (var hero in _battle.Heroes)
                    _battle.Arena.SendCommand(hero.GetSeat(), new FreeSkillFrame { SkillSlotId = slot, Action = action });
            }
        }
        // The last slot may have started skills, so wait until they end before the caller
        // continues with the next phase.
        WaitUntilHeroesAreIdle(phase);
    }

    /// <summary>Returns a reason why the hero is not idle, or null if it is idle.</summary>
    private static string? GetBusyReason(BattleHero hero)
    {
        // The reasons are tested in order and only the first is returned, so a hero that is
        // casting and also has a buff is reported for casting.
        if (hero.GetCurActionStateId() != ACTION_STATE.Idle)
            return $"stays in {hero.GetCurActionStateId()}";
        if (hero.IsAboveBirthY())
            return "is still in the air"; // a hero that was released from a grab in the air falls in the idle state
        if (hero.SkillController.IsPlaySkillAction())
            return $"is still casting {hero.SkillController.GetSkillActionName()}";
        if (hero.BuffController.GetAllBuffs() is [var buff, ..])
            return $"still has buff {buff.configId} of type {buff.buffType}";
        // The countdown belongs to the global timer manager, so it makes all heroes busy at once.
        if (BTimerManager.Instance.CountDountWaitTime > 0)
            return "is still held by a countdown";
        // Scripts without the prefix are ignored, so a hero that runs one can still count as idle.
        var scripts = hero.PandoraController.GetAllPandoraScripts();
        if (scripts.Find(script => script.ScriptName.StartsWith(ScriptGenerator.SelfTerminatingScriptPrefix, StringComparison.Ordinal)) is { } script)
            return $"still runs the script {script.ScriptName}";
        // This and the monster check look at the whole scene, regardless of the distance to the
        // hero.
        if (hero.CurScene.GetGlobalEntityList().Exists(entity => entity is BattleAdsorb))
            return "can still be pulled by a vortex";
        return hero.CurScene.GetAllMonster().Find(monster => monster.IsAlive()) is { } other
            ? $"can still be attacked by {other.monsterData.config.name}" : null;
    }

    /// <summary>Returns whether the actor can reach the spawn point of the player in the given seat.</summary>
    private static bool HasPathToSpawnPoint(BattleActor actor, int seat)
    {
        // Flood fill over the grid in four directions, without diagonals. It visits everything
        // reachable from the actor and then looks up the spawn cell. If the actor or the spawn
        // point is in a blocked cell, the result is false. The search ends only because blocked
        // cells enclose the area and because equal cells are recognized as already reached.
        var blocks = actor.CurScene.BlockData;
        actor.CurScene.GetUnitBirthTransformInfo(seat, out var birth, out _);
        var reached = new HashSet<BlockGrid>();
        var cellsToVisit = new Queue<BlockGrid>([blocks.CalGridByPosition(actor.GetPosition())]);
        while (cellsToVisit.TryDequeue(out var cell))
            if (!blocks.IsInBlock(cell) && reached.Add(cell))
                foreach (var (x, z) in ((int, int)[])[(1, 0), (-1, 0), (0, 1), (0, -1)])
                    cellsToVisit.Enqueue(new BlockGrid(cell.x + x, cell.y + z));
        return reached.Contains(blocks.CalGridByPosition(birth));
    }

    /// <summary>Returns whether the hero is currently able to run. This can change at any time, for example because a region disables movement.</summary>
    private static bool CanRun(BattleHero hero) =>
        hero.StateController.CanMove() && hero.GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run;

    /// <summary>
    /// Tests a single point at an x offset of 5000 from the hero, not the cells in between.
    /// </summary>
    private static bool HasWallAhead(BattleHero hero, int side) =>
        hero.CurScene.BlockData.IsInBlock(hero.GetPosition() + new FVector3(side * 5000, 0, 0));

    /// <summary>Returns whether the skill button or the skill that it casts next is on cooldown.</summary>
    private static bool IsOnCooldown(BattleComboSkill button) => button.m_IsCoolDown || button.GetNextPhaseSkill() is { m_IsCoolDown: true };

    /// <summary>
    /// The text serves both as an error description and as a value to compare, so anything added
    /// here also changes what counts as a response.
    /// </summary>
    private static string DescribeButtonState(BattleComboSkill button)
    {
        string state = button.m_IsCoolDown ? "on cooldown" : button.m_ComboChecking ? "waiting for the next press" : "ready";
        return $"phase {button.FreePhase} of {button.GetSkillCount()}, {state}";
    }

    /// <summary>
    /// Returns the current attribute values as text, with one entry for each row of the attribute
    /// table that is not skipped.
    /// </summary>
    private static Dictionary<string, string> GetAttributes(BattleHero hero)
    {
        var sheet = DataManager.GetContainer<AttributeListingsConfig>().GetDatas()
            // Skip physical defence, because some buffs leave small rounding differences in its value.
            .Where(row => (row.id, row.subId) != Generators.BuffGenerator.AttributeConversionTarget)
            .ToDictionary(row => $"{(BATTLE_ATTR_TYPE)row.id} {row.subId}", row => hero.Attr.GetValue(row.id, row.subId).ToString());
        // Running speed has its own getter, so it is added under a separate key.
        sheet["running speed"] = hero.GetRunSpeedPerSecond().ToString();
        return sheet;
    }

    /// <summary>
    /// Lists the real ids of all skills behind all buttons, separated by spaces, in the order in
    /// which the hero returns them.
    /// </summary>
    private static string FormatSkillIds(BattleHero hero)
    {
        var skills = new List<int>();
        foreach (var (_, button) in hero.GetAllCombos())
            skills.AddRange(button.GetAllSkills().Select(skill => skill.RealSkillId));
        return string.Join(' ', skills);
    }

    /// <summary>Runs steps until the condition is met. Revives dead heroes, so that their deaths do not end the battle.</summary>
    private bool RunStepsUntil(Func<bool> condition)
    {
        // The condition is tested before each step, so no step runs if it is already met. It is
        // then evaluated once more for the result, so conditions with side effects, such as
        // removing crates, must tolerate repeated calls.
        for (int i = 0; i < MaxWaitSteps && !condition(); i++)
        {
            foreach (var hero in _battle.Heroes)
                RandomBattleRun.TryRevive(hero);
            _battle.RunStep();
        }
        // After the last allowed step, the loop ends without testing the condition, so this call
        // decides whether that step met it.
        return condition();
    }

    /// <summary>
    /// The compiler fills in the name of the calling method as the check. A message looks like
    /// "CheckVisibility: battle 7, step 620, after a fight: hero 0 is hidden".
    /// </summary>
    private void AddError(string phase, string description, BattleHero? hero = null, [CallerMemberName] string check = "") =>
        Errors.Add($"{check}: battle {_battleNumber}, step {_battle.Arena.StepCount}, {phase}: {(hero == null ? "" : $"hero {hero.GetSeat()} ")}{description}");
}
