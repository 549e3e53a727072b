using System.Text.RegularExpressions;
using Frameward.Game.Tests.Battle.Slots;
using Netprotocol;

namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>Checks that a revival or reset restores the initial state of an actor, except for the <see cref="AllowedDifferences"/>.</summary>
public class ActorRevivalTests
{
    private const int SkillLevelBonusEffectId = 9001, AttributeEffectId = 9002, AttributeSetId = 9501, PassiveSkillId = 930_001, SturdyBuffId = 1005,
        BlessingBuffId = 1003;
    private const int TestSkillSlot = 1, MonsterId = 9010;

    // Long enough for the temporary effects of a revival to end, but short enough that the guild's buff is still active.
    private const int StepsUntilStable = 100;

    private static readonly (string Fields, string Reason)[] AllowedDifferences =
    [
        (@"m_AliveTime|AngryControl\.(angryTimer|curAngry|recoverSecTime)|mpRecoverTime|SkillController\.(PlaybackId|CastNumber)|.*\._gameCallCount|SkillPresses\._ms\w+",
            "counters that run during the whole battle"),
        (@"ActionStateController\.(m_LastStateId|m_States\[9\]\.(runTime|m_Status))|SkillController\.IsHighlight|UnitData\.Attr\.LastHpChange",
            "information about the last state, knockdown, cast or HP change"),
        (@"m_ComboSkills\[1\].*(m_HasCoolTime|m_ComboPreInputTime|m_CurFreeSkill|m_ComboPhase|m_CurSkillActionData|m_CanBeBreakByEnemy|UniHash|m_NeedCoolDown|m_CursorPosition|CastTargetPosition)\b",
            "information about the last cast of a skill that keeps its cooldown"),
        (@"m_Slot(Id|SkillId|Status)s?(List)?\b", "button states, which every cast recalculates"),
        (@"AniController\._clipTimeSeconds|Agent\._", "the animation and the AI of an idle actor started at another time"),
        (@"TimerController\._recycledTimers|_restoreWeaponDisplay|_onGravityTimer|m_GravityRateAdd|UnitData\.Attr\.overlayData\._computedValues",
            "objects that are created on first use and then kept"),
        (@"RuneControl\.", "runes last until their time has elapsed"),
        (@"hpRecoverValue: 0:1 -> 0:1000|m_HardProtect(Enter|Exit|)Time|.*m_SkillList\[\d\]\.m_HasCoolTime|UnitData\.Attr\.overlayData\._bonusSums.*0:0 -> 0:1000", "different values with the same meaning"),
        (@"monsterData\.(isDead|IsWaveClean)", "a wave counts each of its monsters only once"),
    ];

    [Theory]
    [InlineData(SpawnReason.Rebirth, true)]
    [InlineData(SpawnReason.Rebirth, false)] // scripts can revive living heroes
    [InlineData(SpawnReason.Reset, false)]
    public void HeroStateIsRestoredAfterRevivalOrReset(SpawnReason spawnReason, bool isKilledFirst)
    {
        var arena = CreateArena();
        var hero = arena.Hero;
        arena.RunSteps(StepsUntilStable);
        var initialState = FieldDumper.DumpFields(hero);

        hero.FreeSkillBySlotId(TestSkillSlot, 0, null);
        arena.RunSteps(30);
        hero.ChangeWeaponShapeType(2);
        hero.RecoverWeaponWithTime(100_000, hero.Weapon!.DisplayEquipConfig);
        hero.ChangeSkillPlaySpeed(SkillSlotTestBattle.A, 500, true); // this skill keeps its cooldown after a death
        hero.ChangeSkillRealLevel(SkillSlotTestBattle.A, 1, out _);
        ApplyTemporaryEffects(hero);
        arena.RunSteps(5);
        if (isKilledFirst)
        {
            hero.ForceKill();
            arena.RunSteps(StepsUntilStable);
            ApplyTemporaryEffects(hero);
        }
        if (spawnReason == SpawnReason.Reset)
            hero.ResetAllData();
        else
            hero.Rebirth();
        arena.RunSteps(StepsUntilStable);
        AssertSameState(initialState, hero);
    }

    [Fact]
    public void MonsterStateIsRestoredAfterScriptedRevival()
    {
        var arena = CreateArena();
        BattleMain.Instance.BattleLevel!.ServerAllMonsterBuffList.Add(BlessingBuffId);
        var monster = arena.CreateMonster(MonsterId, 20, isAiEnabled: true);
        arena.RunSteps(StepsUntilStable);
        var initialState = FieldDumper.DumpFields(monster);

        monster.ChangeDisplay(1001, 100_000, false);
        ApplyTemporaryEffects(monster);
        arena.RunSteps(5);
        monster.SetLockHp(false);
        monster.Attr.SetHp(1);
        monster.Attr.ChangeHp(-1, 0, default, true, true, false); // this hit takes the last HP, so the monster is dying but not dead yet
        arena.RunSteps(StepsUntilStable);
        PandoraSystem.RebirthUnit(monster.EntityIndex, arena.Hero.EntityIndex);
        arena.RunSteps(StepsUntilStable);
        AssertSameState(initialState, monster);
    }

    private static void AssertSameState(Dictionary<string, string> initialState, BattleActor actor)
    {
        var differences = FieldDumper.FindDifferences(initialState, FieldDumper.DumpFields(actor));
        differences.RemoveAll(difference => AllowedDifferences.Any(allowed => Regex.IsMatch(difference, $"^({allowed.Fields})")));
        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    /// <summary>Applies a buff, a shield, bleeding and other temporary effects that should be removed when the actor is revived.</summary>
    private static void ApplyTemporaryEffects(BattleActor actor)
    {
        BuffControl.TryAddBuff(SturdyBuffId, 0, 100_000, actor, actor, false, null);
        actor.MarkControl.AddMark(7, 1, 0);
        actor.ShieldController.AddShield(1, 500, 1000, 100_000, 500, default, 0);
        actor.RuneControl.TryCreateRune(1, 1);
        actor.StartRepeatAddGravityRate(FFactor.two);
        DataManager.GetContainer<BattleGlobalsConfig>().Global.AbnormalBleedings = [50, 100_000, 100];
        ChangeBleedingRate(1);
        actor.AbnormalControl.AddAbnormal(actor, 50, DAMAGE_TYPE.Physics);
        ChangeBleedingRate(-1);
        actor.SetLockHp(true);
        actor.SetFakeDead(true);

        void ChangeBleedingRate(int change) =>
            actor.UnitData.Attr!.OverlayFix((int)BATTLE_ATTR_TYPE.Abnormal, (int)BATTLE_ABNORMAL_ATTR.BleedingDamRate, change);
    }

    private static Arena CreateArena() => new(new ArenaSetup
    {
        Heroes = ["Veteran"],
        Files = new SkillSlotTestBattle()
            .AddSkill(SkillSlotTestBattle.A, $""" "cdTime": 2000, "notRefreshCD": true, "equipRandIds": [{SkillLevelBonusEffectId}] """)
            .AddSkill(SkillSlotTestBattle.C, $""" "equipRandIds": [{AttributeEffectId}], "skillType": 2 """)
            .AddRows("EquipRands",
                $$"""{ "id": {{SkillLevelBonusEffectId}}, "type": 2, "addLevels": [{ "baseSkillId": {{SkillSlotTestBattle.A}}, "addLevel": 1 }] }""")
            .AddRows("EquipRands", $$"""{ "id": {{AttributeEffectId}}, "type": 4, "attrIds": [{{AttributeSetId}}] }""")
            .AddRows("EquipAttrs", $$"""{ "id": {{AttributeSetId}}, "attrPropertys": [{ "numType": 1, "mainType": 2, "subType": 0, "value": 0.5 }] }""")
            .AddRows("Monsters",
                $$"""{ "id": {{MonsterId}}, "type": 1, "camp": 1, "passiveSkillIDs": [{{PassiveSkillId}}], "deadRemoveTime": -1, {{SkillFixture.MonsterFields}} }""")
            .AddRows("UnitAttrs",
                """{ "id": 9001, "maxHp": 100000, "phyAtk": 100, "dexRate": 1, "moveSpeedRate": 1, "attackSpeedRate": 1, "castingSpeedRate": 1 }""")
            .BuildFiles(),
        ModifyLevelConfig = level => DataManager.GetContainer<BattleGlobalsConfig>().Global.commFoundation2s =
            [new() { minType = 2, subType = (int)BATTLE_HIGH_ATTR.PhyAtk, type = 2, velue = 40, levelType = level.levelType }],
        ModifyBattleInfo = battle =>
        {
            (battle.LevelInfo.GuildActBufferId, battle.LevelInfo.GuildActBuffLv) = (BlessingBuffId, 1);
            var button = battle.PlayerList[0].Combos.First(combo => combo.SlotId == TestSkillSlot);
            button.SkillIds.Clear();
            button.SkillIds.Add(SkillSlotTestBattle.A + 1);
        },
    });
}
