/*
 * Checks mistakes that show up when two places are compared, though each may look right by itself.
 * One test writes a set of tables, scripts, clips and a hero that fit together except for six
 * points, and AssertMistakes expects exactly those. Much of the content is there to stay silent:
 * it comes close to a mistake and shows where a check must hold back. A change to one entry can
 * therefore bring up messages about another file.
 */
namespace Frameward.Game.Tests.Config;

// What two places tell of differently.
public sealed partial class ContentReviewTests
{
    [Fact]
    public void WhatTwoPlacesTellDifferentlyIsNamedWhereItStands()
    {
        // Item 5 is the one a hero can pay with, so skill 400 passes while skill 500, which costs
        // item 6, does not. The clip hurt has to exist in beast.clips.json for the monsters and
        // the job.
        Write("Config/Json/BattleGlobalConfig.json", """{ "hitAniName": "hurt", "skillCostItems": [5] }""");
        Write("Config/Json/ItemsConfig.json", """[{ "id": 5 }, { "id": 6 }]""");
        // The row for 400 names no job, so it does not allow the skill to job 1. Skill 300 has no
        // row at all, and no message about its job is expected.
        Write("Config/Json/JobSkillsConfig.json", """[{ "jobId": 1, "skillId": 100 }, { "jobId": 1, "skillId": 200 }, { "skillId": 400 }]""");
        Write("Config/Json/SkillsConfig.json", """
            [ { "id": 100, "initialId": 100, "skillActon": "Slash", "preConditions": [1] }, { "id": 200, "initialId": 200, "skillActon": "Slash", "preConditions": [1] },
              { "id": 300, "initialId": 300, "skillActon": "Bite", "preConditions": [1] }, { "id": 301, "initialId": 301, "skillActon": "Snap", "preConditions": [1] },
              { "id": 400, "initialId": 400, "skillActon": "Slash", "preConditions": [1], "costItem": { "itemId": 5, "num": 1 } },
              { "id": 500, "initialId": 500, "skillActon": "Slash", "preConditions": [1], "costItem": { "itemId": 6, "num": 1 } } ]
            """);
        // Each effect names the skill it belongs to. Snap also uses effect 3 of skill 300, and
        // Bite uses effect 1 of skill 100; such borrowing is expected to pass.
        Write("Config/Json/BattleEffectsConfig.json", """
            [ { "id": 1, "skillID": 100, "effectTargetType": 1, "attrId": 1 },
              { "id": 3, "skillID": 300, "effectTargetType": 1, "attrId": 1 },
              { "id": 4, "skillID": 301, "effectTargetType": 1, "attrId": 1 } ]
            """);
        Write("Config/Json/BattleEffectAttrsConfig.json", """[{ "id": 1 }]""");
        Write("Config/SkillAction/Slash.json", """{ "totalFrame": 30, "logicTotalFrame": 30, "elementList": [{ "type": "AttackBox", "attackBoxes": { "9": { "EffectID": 1 } } }] }""");
        Write("Config/SkillAction/Snap.json", """{ "totalFrame": 30, "logicTotalFrame": 30, "elementList": [{ "type": "AttackBox", "attackBoxes": { "9": { "EffectID": 4 }, "12": { "EffectID": 3 } } }] }""");
        // The mark starts at frame 12 and the blow falls at frame 20. At 30 frames a second these
        // 8 frames last 267 ms, less than the 660 ms the mark needs to fill, so the warning would
        // come too late.
        Write("Config/SkillAction/Bite.json", """
            { "name": "Bite", "totalFrame": 30, "logicTotalFrame": 30, "elementList": [
              { "type": "Effect", "path": "Mark", "startFrame": 12, "endFrame": 20 },
              { "type": "AttackBox", "attackBoxes": { "20": { "EffectID": 1 } } } ] }
            """);
        Write("Effect/Mark.effect.json", """{ "ms": 660, "parts": [{ "mark": [1, 1], "warn": true }] }""");
        Write("Config/Json/UnitAttrsConfig.json", """[{ "id": 1, "maxHp": 9, "moveSpeedRate": 1 }]""");
        Write("Models/Monster/Wolf.figure.json", """{ "joints": [{ "name": "paw" }] }""");
        Write("Animation/beast.clips.json", """{ "idle": { "length": 1 }, "hurt": { "length": 1 } }""");
        Write("Config/Json/MonstersConfig.json", """
            [ { "id": 1, "name": "Monster_Wolf", "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "skillIDs": [300, 301] },
              { "id": 2, "name": "Monster_Bear",
                "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast" } ]
            """);
        // Monster_Baer differs from the name in MonstersConfig by two swapped letters, close
        // enough to be suggested. MonsterFollow leaves out {1}, which is expected to pass.
        Write("Lua/Language/English.lua", """
            return {
              Monster_Wolf = "Wolf",
              Monster_Baer = "Bear",
              MonsterFollow = "{0}, following {2}",
            }
            """);
        // Phase 1 leads back to itself, so a GotoDestPhase exists but does not make phase 2
        // reachable.
        Write("Config/LevelScene/Den.json", """
            { "PhaseGroups": [{ "Phases": [
                { "GlobalId": 1, "behaviors": [{ "actionList": [{ "actionType": "GotoDestPhase", "intParams": [1] }] }] },
                { "GlobalId": 2 } ] }] }
            """);
        // Skill 200 lies on slot 1 but is missing in skillList, which is reported. Skill 300 on
        // slot 2 is missing too and gives no message; it has no row in JobSkillsConfig, and
        // Lend.lua casts it.
        Write("Config/Server/Heroes/Ren.json", """
            { "roleBaseInfo": { "jobId": 1, "level": 1 }, "combos": [{ "skillIds": [100] }, { "slotId": 1, "skillIds": [200] }, { "slotId": 2, "skillIds": [300] }],
              "skillList": [{ "configId": 100 },
                { "configId": 400 }] }
            """);
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Lend" }]""");
        Write("Lua/pandora/Lend.lua", "Lend = {} function Lend:OnInit(owner) PandoraSystem.FreeSkill(owner, 300) end");
        Write("Config/Json/JobsConfig.json", """[{ "id": 1, "aniClipPath": "beast", "jobAttrId": 1, "modelResId": "Wolf", "runSpeed": 5, "staticHurtBoxSizes": [1, 2, 1] }]""");
        Write("Models/Actor/Wolf.figure.json", """{ "joints": [{ "name": "paw" }] }""");
        // Suggestions such as "perhaps Monster_Baer" are part of the compared text, so a change to
        // how near names are found shows up here as well.
        AssertMistakes("""
            Config/Json/MonstersConfig.json:2: [1].name: there is no text Monster_Bear; perhaps Monster_Baer
            Config/Json/SkillsConfig.json:4: [5].costItem.itemId: no hero can pay it: skillCostItems of BattleGlobalConfig lacks 6
            Config/LevelScene/Den.json:3: PhaseGroups[0].Phases[1].GlobalId: nobody reaches phase 2: it is not the first, and no GotoDestPhase leads to it
            Config/Server/Heroes/Ren.json:2: skillList: skill 200 is missing here, though it lies on a slot
            Config/Server/Heroes/Ren.json:3: skillList[1].configId: 400 is another job's: JobSkillsConfig has no 400 for the job 1
            Config/SkillAction/Bite.json:2: elementList[0].startFrame: the mark of Mark is full after 660 ms, but the blow falls after 267
            """);
    }
}
