using System.Text.RegularExpressions;
using Frameward.Game.Tests.Battle.Slots;
using Netprotocol;

namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>A later life begins like the first one. What may differ stands here, and nothing else does.</summary>
public class LifeTests
{
    private const int Raise = 9001, Strengthen = 9002, Pack = 9501, Passive = 930_001, Sturdy = 1005, Blessing = 1003;
    private const int Awakening = 1, Monster = 9010;

    // What is left of the rebirth has ended by then, and the guild's buff has not.
    private const int StepsToRest = 100;

    private static readonly (string Fields, string Reason)[] MayDiffer =
    [
        (@"m_AliveTime|AngryControl\.angryTimer|mpRecoverTime|SkillController\.(Play|Cast)Number|.*\._gameCalls", "counts through the whole battle"),
        (@"ActionStateController\.m_LastStateId|SkillController\.IsHighlight|UnitData\.Attr\.LastHpChange", "tells of the last state, cast or change"),
        (@"m_ComboSkills\[1\].*(m_HasCoolTime|m_ComboPreInputTime|m_CurFreeSkill|m_ComboPhase|m_CurSkillActionData|m_CanBeBreakByEnemy|UniHash|m_NeedCoolDown|m_CursorPosition|Aim)\b",
            "tells of the last cast of a skill that keeps its cooldown"),
        (@"m_Slot(Id|SkillId|Status)s?(List)?\b", "which buttons may cut in is worked out with each cast"),
        (@"AniController\._progress|Agent\._", "an idle actor goes on with what it began at another moment"),
        (@"TimerController\._spare|_recoverWeapon|_addGravityRate|m_GravityRateAdd|UnitData\.Attr\.overlayData\._results", "is kept from its first use on"),
        (@"RuneControl\.", "runes stay with their holder until their time is over"),
        (@"hpRecoverValue: 0:1 -> 0:1000|m_HardProtect(Enter|Exit|)Time|.*m_SkillList\[\d\]\.m_HasCoolTime|UnitData\.Attr\.overlayData\._records.*0:0 -> 0:1000", "means the same"),
        (@"monsterData\.(isDead|IsWaveClean)", "a monster's wave counts it once"),
    ];

    [Theory]
    [InlineData(LifeStart.Rebirth, true)]
    [InlineData(LifeStart.Rebirth, false)] // scripts revive whom they like
    [InlineData(LifeStart.Renewal, false)]
    public void AHeroHasWhatItWasBornWith(LifeStart how, bool dies)
    {
        var arena = Start();
        var hero = arena.Hero;
        arena.Steps(StepsToRest);
        var born = FieldDump.Of(hero);

        hero.FreeSkillBySlotId(Awakening, 0, null);
        arena.Steps(30);
        hero.ChangeWeaponShapeType(2);
        hero.RecoverWeaponWithTime(100_000);
        hero.ChangeSkillPlaySpeed(SlotRoom.A, 500, true); // this skill keeps its cooldown through a death
        hero.ChangeSkillRealLevel(SlotRoom.A, 1, out _);
        Use(hero);
        arena.Steps(5);
        if (dies)
        {
            hero.ForceKill();
            arena.Steps(StepsToRest);
            Use(hero);
        }
        if (how == LifeStart.Renewal)
            hero.ResetAllData();
        else
            hero.Rebirth();
        arena.Steps(StepsToRest);
        AssertAlike(born, hero);
    }

    [Fact]
    public void AMonsterThatAScriptRevivesHasWhatItWasBornWith()
    {
        var arena = Start();
        BattleMain.Instance.BattleLevel!.ServerAllMonsterBuffList.Add(Blessing);
        var monster = arena.Monster(Monster, 20, thinks: true);
        arena.Steps(StepsToRest);
        var born = FieldDump.Of(monster);

        monster.ChangeDisplay(1001, 100_000, false);
        Use(monster);
        arena.Steps(5);
        monster.SetLockHp(false);
        monster.Attr.SetHp(1);
        monster.Attr.ChangeHp(-1, 0, default, true, true, false); // a blow that leaves it a dying phase
        arena.Steps(StepsToRest);
        PandoraSystem.RebirthUnit(monster.EntityIndex, arena.Hero.EntityIndex);
        arena.Steps(StepsToRest);
        AssertAlike(born, monster);
    }

    private static void AssertAlike(Dictionary<string, string> born, BattleActor actor)
    {
        var differences = FieldDump.Compare(born, FieldDump.Of(actor));
        differences.RemoveAll(difference => MayDiffer.Any(one => Regex.IsMatch(difference, $"^({one.Fields})")));
        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    /// <summary>Leaves traces of all kinds on an actor.</summary>
    private static void Use(BattleActor actor)
    {
        BuffControl.TryAddBuff(Sturdy, 0, 100_000, actor, actor, false, null);
        actor.MarkControl.AddMark(7, 1, 0);
        actor.ShieldController.AddShield(1, 500, 1000, 100_000, 500, default, 0);
        actor.RuneControl.TryCreateRune(1, 1);
        actor.StartRepeatAddGravityRate(FFactor.two);
        DataManager.GetContainer<BattleGlobalsConfig>().Global.AbnormalBleedings = [50, 100_000, 100];
        Cut(1);
        actor.AbnormalControl.AddAbnormal(actor, 50, DAMAGE_TYPE.Physics);
        Cut(-1);
        actor.SetLockHp(true);
        actor.SetFakeDead(true);

        void Cut(int change) => actor.UnitData.Attr!.OverlayFix((int)BATTLE_ATTR_TYPE.Abnormal, (int)BATTLE_ABNORMAL_ATTR.BleedingDamRate, change);
    }

    private static Arena Start() => new(new ArenaSetup
    {
        Heroes = ["Veteran"],
        Files = new SlotRoom()
            .Skill(SlotRoom.A, $""" "cdTime": 2000, "notRefreshCD": true, "equipRandIds": [{Raise}] """)
            .Skill(SlotRoom.C, $""" "equipRandIds": [{Strengthen}], "skillType": 2 """)
            .Row("EquipRands", $$"""{ "id": {{Raise}}, "type": 2, "addLevels": [{ "baseSkillId": {{SlotRoom.A}}, "addLevel": 1 }] }""")
            .Row("EquipRands", $$"""{ "id": {{Strengthen}}, "type": 4, "attrIds": [{{Pack}}] }""")
            .Row("EquipAttrs", $$"""{ "id": {{Pack}}, "attrPropertys": [{ "numType": 1, "mainType": 2, "subType": 0, "value": 0.5 }] }""")
            .Row("Monsters", $$"""{ "id": {{Monster}}, "type": 1, "camp": 1, "passiveSkillIDs": [{{Passive}}], "deadRemoveTime": -1, {{CasterStage.Body}} }""")
            .Row("UnitAttrs", """{ "id": 9001, "maxHp": 100000, "phyAtk": 100, "dexRate": 1, "moveSpeedRate": 1, "attackSpeedRate": 1, "castingSpeedRate": 1 }""")
            .Files(),
        ChangeLevel = level => DataManager.GetContainer<BattleGlobalsConfig>().Global.commFoundation2s =
            [new() { minType = 2, subType = (int)BATTLE_HIGH_ATTR.PhyAtk, type = 2, velue = 40, levelType = level.levelType }],
        Server = battle =>
        {
            (battle.LevelInfo.GuildActBufferId, battle.LevelInfo.GuildActBuffLv) = (Blessing, 1);
            var button = battle.PlayerList[0].Combos.First(combo => combo.SlotId == Awakening);
            button.SkillIds.Clear();
            button.SkillIds.Add(SlotRoom.A + 1);
        },
    });
}
