/*
 * Packs small sets of content files with planted mistakes and compares the complete report with
 * the expected text, for tables, skill timelines, behaviour trees and assets. The constructor
 * writes the global settings, which the checks of clips and skill costs use, then a test adds its
 * own files, and AssertWarnings packs them and compares the result. Entries refer to each other
 * across files, so one row can be the valid target of one reference and the cause of another
 * warning. Lines are counted from 1 within each written text, and both they and the order of the
 * warnings are part of the expectation.
 */
namespace Frameward.Game.Tests.Config;

/// <summary>Tests the packer's warnings about missing references and values that have no effect. Warnings do not prevent packing.</summary>
public sealed partial class ContentWarningTests : PackerTest
{
    /// <summary>
    /// xUnit creates a new instance for each test, so this file is there before the first Write of
    /// any of them. It makes idle and hit the clips that a unit must have. It has no
    /// skillCostItems, which is why a skill that costs an item is reported as one that heroes
    /// cannot pay for.
    /// </summary>
    public ContentWarningTests() => Write("Config/Json/BattleGlobalConfig.json", """{ "idleAniName": "idle", "hitAniName": "hit" }""");

    /// <summary>
    /// The tables form one connected set: monsters use skills, pets and job skills need levels of
    /// them, and effects need attribute rows. Before changing a row, look for its id in the tables
    /// below it.
    /// </summary>
    [Fact]
    public void TableErrorsAreReportedAsWarnings()
    {
        // Without hit, the clip set misses a clip that units need, and without run, the second
        // entry of runAniNames is not found.
        Write("Animation/beast.clips.json", """{ "idle": { "length": 1 } }""");
        // Matches the resId Wolf, so that Wolff in the second row is a missing model.
        Write("Models/Monster/Wolf.figure.json", """{ "joints": [{ "name": "paw" }] }""");
        // Has a text for Monster_Wolf but none for Monster_Bear, the name in the first row.
        Write("Lua/Language/English.lua", "return { Monster_Wolf = 'Wolf' }");
        // Attribute row 1 serves the first and third monster. The second asks for 2.
        Write("Config/Json/UnitAttrsConfig.json", """[{ "id": 1, "maxHp": 9 }]""");
        // The first row sets canBeAttack and is reported for its missing weight, moveAniSpeed and
        // effectScale, while the others leave out the same values without a warning. Missing
        // values are reported on the line where the row starts. In the second row the clip set
        // beasts does not exist, and the clip idle inside it is not reported as well. In the third
        // row an empty aniClipPath counts as missing.
        Write("Config/Json/MonstersConfig.json", """
            [ { "id": 7, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "name": "Monster_Bear", "canBeAttack": true,
                "runAniNames": ["idle", "run"],
                "attackSkillID": 101, "skillIDs": [100, 200],
                "staticHurtBoxSizes": [1, 2] },
              { "id": 8, "attrId": 2, "resId": "Wolff", "scale": 1, "aniClipPath": "beasts", "idleAniNames": ["idle"],
                "type": 99 },
              { "id": 9, "attrId": 1, "resId": "Wolf", "aniClipPath": "" } ]
            """);
        // Skills that name Bite find this file, and Byte is reported as missing.
        Write("Config/SkillAction/Bite.json", """{ "totalFrame": 9, "logicTotalFrame": 9 }""");
        // A row for a level must have the id initialId + level: 300 + 2 = 302, so 301 is wrong,
        // and the base row 300 is missing too. Skill 400 lists 301 in interruptSkills, where an
        // initialId is expected, so an existing id is not enough. Its charge stages bring two
        // warnings, one because 5 follows 9 and one because isCharge is not set. Its cost also
        // brings two: item 6 has no row, and it is not among the items that heroes can pay with.
        Write("Config/Json/SkillsConfig.json", """
            [ { "id": 100, "initialId": 100, "skillActon": "Bite", "guideTime": 900, "cdTime": 2000, "minCD": 3000 },
              { "id": 200 },
              { "id": 301, "initialId": 300, "level": 2, "skillActon": "Bite" },
              { "id": 400, "initialId": 400, "skillActon": "Byte", "interruptSkills": [301], "qteSkillId": 100, "costItem": { "itemId": 6 },
                "chargeStages": [{ "time": 9 }, { "time": 5 }] },
              { "id": 500, "initialId": 500, "skillActon": "Bite", "walkMode": 1 } ]
            """);
        // The two numbers must be equal because either may be used to find the row. Here they are
        // 5 and 6.
        Write("Config/Json/WeaponShapeTypesConfig.json", """[{ "id": 5, "typeId": 6 }]""");
        // The row promises two levels, but SkillsConfig has no level 2 of skill 100.
        Write("Config/Json/JobSkillsConfig.json", """[{ "skillId": 100, "skillMaxLv": 2 }]""");
        // The two pets fail at different steps. 301 is the id of a row whose initialId is 300, so
        // no skill is found under it. 400 is a proper initialId, but there is no row for its level
        // 1.
        Write("Config/Json/PetsConfig.json", """[{ "id": 1, "skill": 301 }, { "id": 2, "skill": 400 }]""");
        // The rows make opposite mistakes. The first has attributes that deal damage but does not
        // set hasDamage. The second sets it but lacks a damageEffect and a row in
        // BattleHurtDisplaysConfig.
        Write("Config/Json/BattleEffectsConfig.json",
            """[{ "id": 1, "skillID": 100, "effectTargetType": 1, "attrId": 1 }, { "id": 2, "skillID": 100, "effectTargetType": 1, "attrId": 2, "hasDamage": true }]""");
        // An entry is written as type:value, so "0:700" is the type 0 with the value 700. In the
        // second row, "0:800" repeats the type 0 and is ignored, and "4:300" gives a knockback a
        // distance without the speed of type 5. The third row is the variant of row 2 for skill
        // 100, and it must have acPvps because the general row has them.
        Write("Config/Json/BattleEffectAttrsConfig.json", """[{ "id": 1, "acs": ["0:700", "77:1"] }, { "id": 2, "acs": ["0:700", "0:800", "4:300"], "acPvps": ["0:1"] }, { "id": 2, "skillId": 100, "acs": ["0:9"] }]""");
        // The status 9 may be stacked on itself, as its first entry shows, but 51 may not be
        // stacked on it. There is no status 8, which the fourth buff needs.
        Write("Config/Json/BuffStatussConfig.json", """[{ "id": 9, "statuss": [{ "type": 9, "value": 3 }, { "type": 51, "value": 3 }] }, { "id": 51 }, { "id": 501 }]""");
        // A missing prob is reported in the first row, but the explicit 0 in the second is
        // accepted. The duration 500 is useless there because the cycleType is not Time. Buffs 3
        // and 5 are both halos: the third has neither a radius nor a target and is reported for
        // both, and the fifth sets them and is the valid counterpart without a warning.
        Write("Config/Json/BuffsConfig.json", """
            [ { "id": 1, "buffType": 51, "limitAbilitiys": [6] },
              { "id": 2, "buffType": 9, "prob": 0, "cycleType": 1, "duration": 500 },
              { "id": 3, "buffType": 501, "prob": 1000, "duration": 0 },
              { "id": 4, "buffType": 8, "prob": 1000, "duration": 9, "heartInterval": 500 },
              { "id": 5, "buffType": 501, "target": 1, "prob": 1000, "duration": 9, "radius": 1, "haloExitType": 2, "haloExitFixTime": 500 } ]
            """);
        // The ranges must join without a gap. The first ends at 20, so the second must start at
        // 21, and 22 would leave 21 without a row. Its end, 4, also lies below its own start.
        Write("Config/Json/GreedWindingsConfig.json", """
            [ { "id": 1, "minGreed": 0, "maxGreed": 20 },
              { "id": 2, "minGreed": 22, "maxGreed": 4 } ]
            """);
        // The goals are compared with what the level allows: 90 s is never exceeded when the
        // battle ends after 60 s, and 1001 is above full HP, which is 1000. The third goal depends
        // on the levelType 30, and this level has 25.
        Write("Config/Json/LevelsConfig.json", """
            [ { "id": 1, "levelType": 25, "battleType": 1, "showTime": 1, "limitTime": 60, "rooms": [{ "roomConfig": "Maze" }],
                "rankConditions": [{ "type": 2, "value": 90 }, { "type": 5, "value": 1001 }, { "type": 9 }] } ]
            """);
        // Positions in tables are counted from 0, while the ids in the rows start elsewhere: [1]
        // in MonstersConfig is the monster with the id 8. Warnings about a row as a whole stand on
        // its first line, even if the row covers several.
        AssertWarnings("""
            Config/Json/BattleEffectAttrsConfig.json:1: [0].acs[1]: there is no BATTLE_EFFECT_ATTR_TYPE 77
            Config/Json/BattleEffectAttrsConfig.json:1: [1].acs[1]: only the first entry of type 0 has an effect
            Config/Json/BattleEffectAttrsConfig.json:1: [1].acs: a knockback requires both a distance, type 4, and a speed, type 5
            Config/Json/BattleEffectAttrsConfig.json:1: [2].acPvps: a value is required here, because the row without a skillId has one for battles between players
            Config/Json/BattleEffectsConfig.json:1: [0].hasDamage: it is required here, because the row 1 of BattleEffectAttrsConfig has damage
            Config/Json/BattleEffectsConfig.json:1: [1].damageEffect: a value is required here
            Config/Json/BattleEffectsConfig.json:1: [1].id: the hit looks like one of a hero: add a row with the attackerEffectlId 2 to BattleHurtDisplaysConfig
            Config/Json/BuffStatussConfig.json:1: [0].statuss[1].value: a buff of type 51 cannot be stacked on one of type 9
            Config/Json/BuffsConfig.json:1: [0].prob: a value is required here
            Config/Json/BuffsConfig.json:1: [0].limitAbilitiys[0]: BeBreak has no effect
            Config/Json/BuffsConfig.json:1: [0].duration: a value is required here
            Config/Json/BuffsConfig.json:2: [1].duration: it has no effect without cycleType Time
            Config/Json/BuffsConfig.json:2: [1].heartInterval: a buff of type 9 has no effect without a heartbeat interval
            Config/Json/BuffsConfig.json:3: [2].radius: a halo has no effect without a radius
            Config/Json/BuffsConfig.json:3: [2].target: a halo with the target Self affects all units, friends and enemies alike
            Config/Json/BuffsConfig.json:4: [3].buffType: there is no BuffStatusConfig 8
            Config/Json/BuffsConfig.json:4: [3].heartInterval2: a value is required here, because the fire spreads in every logic step otherwise
            Config/Json/GreedWindingsConfig.json:2: [1].minGreed: it must be 21, because each row must start where the previous one ends
            Config/Json/GreedWindingsConfig.json:2: [1].maxGreed: it must not be less than minGreed, which is 22
            Config/Json/JobSkillsConfig.json:1: [0].skillMaxLv: skill 100 has no level 2
            Config/Json/LevelsConfig.json:1: [0].rooms[0].roomConfig: there is no Config/LevelRoom/Maze
            Config/Json/LevelsConfig.json:1: [0].battleType: the levelType 25 requires 2 PVP
            Config/Json/LevelsConfig.json:2: [0].rankConditions[0].value: every player reaches this goal, because the level ends after 60 s
            Config/Json/LevelsConfig.json:2: [0].rankConditions[1].value: no player can reach this goal, because 1000 is full HP
            Config/Json/LevelsConfig.json:2: [0].rankConditions[2].value: the goal BeatNumber has no effect without the levelType 30
            Config/Json/MonstersConfig.json:1: [0].name: there is no text Monster_Bear
            Config/Json/MonstersConfig.json:1: [0].aniClipPath: the clip set beast does not contain hit, which every unit needs
            Config/Json/MonstersConfig.json:1: [0].weight: a value is required here
            Config/Json/MonstersConfig.json:1: [0].moveAniSpeed: a value is required here
            Config/Json/MonstersConfig.json:1: [0].effectScale: a value is required here
            Config/Json/MonstersConfig.json:2: [0].runAniNames[1]: there is no Animation/beast/run
            Config/Json/MonstersConfig.json:3: [0].attackSkillID: there is no SkillConfig 101
            Config/Json/MonstersConfig.json:3: [0].skillIDs[1]: skill 200 cannot be cast, because it has no skillActon
            Config/Json/MonstersConfig.json:4: [0].staticHurtBoxSizes: 3 numbers are expected here, not 2
            Config/Json/MonstersConfig.json:5: [1].attrId: there is no UnitAttrConfig 2
            Config/Json/MonstersConfig.json:5: [1].resId: there is no Models/Monster/Wolff
            Config/Json/MonstersConfig.json:5: [1].aniClipPath: there is no clip set beasts
            Config/Json/MonstersConfig.json:6: [1].type: there is no MONSTER_TYPE 99: the values are 0 None, 1 Common, 2 Elite, 3 Boss, 4 Summon, 5 Invisible, 6 JobSummon
            Config/Json/MonstersConfig.json:7: [2].aniClipPath: a value is required here
            Config/Json/MonstersConfig.json:7: [2].scale: a value is required here
            Config/Json/PetsConfig.json:1: [0].skill: there is no skill with the initialId 301
            Config/Json/PetsConfig.json:1: [1].skill: skill 400 has no level 1
            Config/Json/SkillsConfig.json:1: [0].minCD: it must not be greater than cdTime, which is 2000
            Config/Json/SkillsConfig.json:1: [0].guideTime: it has no effect without isGuideSkill
            Config/Json/SkillsConfig.json:2: [1].initialId: a value is required here
            Config/Json/SkillsConfig.json:3: [2].initialId: there is no SkillConfig 300
            Config/Json/SkillsConfig.json:3: [2].id: it must be 302: initialId plus level
            Config/Json/SkillsConfig.json:4: [3].skillActon: there is no Config/SkillAction/Byte
            Config/Json/SkillsConfig.json:4: [3].interruptSkills[0]: there is no skill with the initialId 301
            Config/Json/SkillsConfig.json:4: [3].costItem.itemId: there is no ItemConfig 6
            Config/Json/SkillsConfig.json:4: [3].costItem.itemId: heroes cannot pay with item 6: add it to skillCostItems of BattleGlobalConfig
            Config/Json/SkillsConfig.json:5: [3].chargeStages: the entries must be in ascending order of time
            Config/Json/SkillsConfig.json:5: [3].chargeStages: they have no effect without isCharge in the row 400
            Config/Json/SkillsConfig.json:6: [4].walkSpeedRate: a value is required here, because the caster can walk during the skill
            Config/Json/WeaponShapeTypesConfig.json:1: [0].typeId: it must be 5, like the id, because the game uses both numbers to find the row
            """);
    }

    /// <summary>
    /// Nearly all mistakes stand in the one timeline Bite. The tables around it exist to be found
    /// or missed by its elements.
    /// </summary>
    [Fact]
    public void TimelineErrorsAreReportedAsWarnings()
    {
        // There is no clip run, so both animation elements of Bite fail.
        Write("Animation/beast.clips.json", """{ "idle": { "length": 1 }, "hit": { "length": 1 } }""");
        // The one destructible object, which makes the first summon in Bite valid.
        Write("Config/Json/DestructsConfig.json", """[{ "id": 1 }]""");
        // No monsters are written, so the relatedId 1 of the first row is resolved by the row in
        // DestructsConfig. The 7 in the second row fits neither table and is reported twice, here
        // and where Bite summons it as a destructible object.
        Write("Config/Json/SummonsConfig.json", """[{ "id": 1, "relatedId": 1 }, { "id": 2, "relatedId": 7 }]""");
        // A totalFrame of 42 means the frames 0 to 41. The attack box at 41 is therefore played
        // and lacks only its EffectID, while a start at 42 is already too late. An emptyBreakFrame
        // must lie within its own element, so 3 is wrong for one from 5 to 9. An animation with a
        // clipPath is looked up in that set, and one without it in all sets, shown as * in the
        // warning. The buff element with REMOVE_ID needs no effectID, but the plain one falls back
        // to the buff 400001, which has no row.
        Write("Config/SkillAction/Bite.json", """
            { "logicTotalFrame": 50, "totalFrame": 42, "elementList": [
              { "type": "AttackBox", "attackBoxes": { "41": {}, "99": { "EffectID": 1 } } },
              { "type": "ShowHide", "startFrame": 42, "endFrame": 50 },
              { "type": "ShowHide", "startFrame": 9, "endFrame": 3 },
              { "type": "Combo", "comboAction": "Byte" },
              { "type": "FrameGrab", "isGrabTag": true, "grabTag": "Prey", "startFrame": 5, "endFrame": 9, "isEmptyBreak": true, "emptyBreakFrame": 3 },
              { "type": "Animation", "res": "run", "clipPath": "beast", "endFrame": 9 },
              { "type": "Animation", "res": "run", "endFrame": 9 },
              { "type": "Effect", "path": "Bang", "attachPoint": "Bind_Head" },
              { "type": "Summon", "startFrame": 1, "endFrame": 3, "data": {
                  "1": { "entityType": "DESTRUCTIBLE", "entityId": 1 },
                  "2": { "entityType": "DESTRUCTIBLE", "entityId": 2, "radius": 20000 } } },
              { "type": "ShowHide", "startFrame": -1, "endFrame": 3 },
              { "type": "PropModify", "endFrame": 9, "propType": "LocatePos" },
              { "type": "PropModify", "endFrame": 9, "propType": "TagPos" },
              { "type": "Combo", "endFrame": 9, "triggerCondition": "ReleaseButton", "comboAction": "Snap" },
              { "type": "Summon", "endFrame": 3, "data": { "1": { "entityId": 1 } } },
              { "type": "Buff", "op": "REMOVE_ID" },
              { "type": "Buff" },
              { "type": "Trajectory", "time": 9, "hurtEffectID": 1, "trajectoryMainType": "Grenade" } ] }
            """);
        // Snap exists as the target of a combo in Bite, so that element is reported for its
        // triggerCondition alone. Its own mistake is the missing logicTotalFrame.
        Write("Config/SkillAction/Snap.json", """{ "totalFrame": 9 }""");
        // The first line concerns a table, because the same pack checks SummonsConfig too. One
        // element can appear several times, such as the attack box 99, once for its effect and
        // once for its frame.
        AssertWarnings("""
            Config/Json/SummonsConfig.json:1: [1].relatedId: there is no MonsterConfig 7
            Config/SkillAction/Bite.json:1: logicTotalFrame: it must not be greater than totalFrame, which is 42
            Config/SkillAction/Bite.json:2: elementList[0].attackBoxes.41.EffectID: a value is required here
            Config/SkillAction/Bite.json:2: elementList[0].attackBoxes.99.EffectID: there is no BattleEffectConfig 1
            Config/SkillAction/Bite.json:2: elementList[0].attackBoxes.99: frame 99 is never played: the timeline has frames 0 to 41
            Config/SkillAction/Bite.json:3: elementList[1].startFrame: frame 42 is never played: the timeline has frames 0 to 41
            Config/SkillAction/Bite.json:4: elementList[2].endFrame: it must not be less than startFrame, which is 9
            Config/SkillAction/Bite.json:5: elementList[3].comboAction: there is no Config/SkillAction/Byte
            Config/SkillAction/Bite.json:6: elementList[4].emptyBreakFrame: frame 3 is never played: the element runs from 5 to 9
            Config/SkillAction/Bite.json:6: elementList[4].grabTag: no attack box stores units under the tag "Prey"
            Config/SkillAction/Bite.json:7: elementList[5].res: there is no Animation/beast/run
            Config/SkillAction/Bite.json:8: elementList[6].res: there is no Animation/*/run
            Config/SkillAction/Bite.json:9: elementList[7].path: there is no Effect/Bang
            Config/SkillAction/Bite.json:9: elementList[7].attachPoint: it has no effect without attachType GameObj
            Config/SkillAction/Bite.json:12: elementList[8].data.2.radius: it has no effect without swapAreaType CIRCLE_SWAP
            Config/SkillAction/Bite.json:12: elementList[8].data.2.entityId: the row 2 of SummonsConfig refers to 7, which is not a DestructConfig
            Config/SkillAction/Bite.json:13: elementList[9].startFrame: frame -1 is never played: the timeline has frames 0 to 41
            Config/SkillAction/Bite.json:14: elementList[10].subType: a value is required here
            Config/SkillAction/Bite.json:15: elementList[11].tagPosTarget: a value is required here
            Config/SkillAction/Bite.json:16: elementList[12].triggerCondition: ReleaseButton has no effect
            Config/SkillAction/Bite.json:17: elementList[13].data.1.entityType: NPC has no effect
            Config/SkillAction/Bite.json:19: elementList[15].effectID: there is no BuffConfig 400001
            Config/SkillAction/Bite.json:20: elementList[16].hurtEffectID: there is no BattleEffectConfig 1
            Config/SkillAction/Bite.json:20: elementList[16].flySpeed: a value is required here
            Config/SkillAction/Snap.json:1: logicTotalFrame: a value is required here, because the skill would otherwise end immediately
            """);
    }

    /// <summary>
    /// The tree, the script and the script table are checked together, because custom fields and
    /// events connect them.
    /// </summary>
    [Fact]
    public void BehaviorTreeErrorsAreReportedAsWarnings()
    {
        // The field sated is set further down in the same tree, and nothing sets hungry. The two
        // distance conditions in the sequence must both hold, which no number above 9000 and below
        // 7000 can do, and the warning stands at the second. Hp is compared as a value from 0 to
        // 100, so "below 500" is always true. Action_HeroAttack follows Action_MonsterUseSkill
        // without a wait and would replace it. Setting a field in between does not help, but the
        // wait after the attack makes room for Action_OT.
        Write("Ai/Hunt.xml", """
            <tree><loop><sequence>
              <condition call="Condition_GetCustomField(hungry)" above="0"/>
              <condition call="Condition_GetCustomField(sated)" above="0"/>
              <condition call="Condition_DistanceByZ()" above="9000"/>
              <condition call="Condition_DistanceByZ()" below="7000"/>
              <condition call="Condition_CheckAttr(Hp, Self)" below="500"/>
              <condition call="Condition_GetCurState(Self)" is="Jump"/>
              <action call="Action_MonsterUseSkill(100, 600, 300)"/>
              <action call="Action_SetCustomField(sated, 1)"/>
              <action call="Action_HeroAttack(0, 0, 0)"/><wait/>
              <action call="Action_OT()"/>
            </sequence></loop><on event="howl"><wait/></on><on event="bark"><wait/></on></tree>
            """);
        // Sends bark, so the handler for that event in the tree is valid and the one for howl is
        // not.
        Write("Lua/pandora/Dog.lua", """Dog = {} function Dog:OnInit(owner) PandoraSystem.SendAIEvent(owner, "bark") end""");
        // Registers Dog as the script with the id 1.
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Dog" }]""");
        // The warnings about a tree name just the line of the XML, without a path to the element,
        // so mistakes that should be told apart there need lines of their own.
        AssertWarnings("""
            Ai/Hunt.xml:2: no behaviour tree, table, level or script sets the custom field hungry
            Ai/Hunt.xml:5: no value is above 9000 and below 7000
            Ai/Hunt.xml:6: the comparison with 500 always has the same result, because the value is from 0 to 100
            Ai/Hunt.xml:7: Jump never occurs
            Ai/Hunt.xml:8: there is no SkillConfig 100
            Ai/Hunt.xml:8: the minimum 600 is greater than the maximum 300
            Ai/Hunt.xml:10: a <wait/> is required before this action, because it replaces the one before it
            Ai/Hunt.xml:10: Action_HeroAttack works only for heroes. Trees in Ai/Player/ are for heroes, all others for monsters
            Ai/Hunt.xml:12: no script sends the event howl
            """);
    }

    /// <summary>
    /// Covers the files that describe pictures, models, effects and views. They refer to each other
    /// by path, joint, object or text key.
    /// </summary>
    [Fact]
    public void AssetErrorsAreReportedAsWarnings()
    {
        // Den_Head is found by the first child of the view, and the misspelt Den_Hed is not.
        Write("Lua/Language/English.lua", "return { Den_Head = 'The den' }");
        // The joint is called pawR, but clips may move it as paw. The model has no joint head,
        // which the portrait in UI/Wolf.sprite.json needs.
        Write("Models/Monster/Wolf.figure.json", """
            { "joints": [{ "name": "pawR" }], "stats": "Unit",
              "states": "Animation/Unit" }
            """);
        // The keys paw and eyes in idle are accepted, and pau in run matches no joint.
        Write("Animation/beast.clips.json", """
            { "idle": { "length": 1, "keys": [{ "at": 0, "paw": [1], "eyes": [1] }] },
              "run": { "length": 1, "keys": [{ "at": 0, "pau": [1] }] } }
            """);
        // The effect lasts 400 ms. The first part would start at 420 and never shows, and the
        // second would run for 500 and is cut off. The third sets no life, but its default is too
        // long as well. The last two digits of its colour are the opacity, so 00 makes it
        // invisible.
        Write("Effect/Bang.effect.json", """
            { "ms": 400, "parts": [
              { "flash": [1, 1], "from": 420 },
              { "flash": [1, 1], "ms": 500, "level": 3 },
              { "burst": 0, "color": "#ffffff00" } ] }
            """);
        // Trees need four colours and get three. The kind stones is unknown in a backdrop,
        // although the floor of a scene accepts it, and the ridge is valid.
        Write("Scene/Den.backdrop.json", """
            { "layers": [{ "paint": [
              { "kind": "trees", "cuont": 51, "colors": ["cream", "cream", "cream"] },
              { "kind": "stones", "rows": 6, "colors": ["cream"] },
              { "kind": "ridge", "y": 250, "colors": ["cream", "cream"] } ] }] }
            """);
        // The names under cuts are looked up among the children of the object: Moon is there but
        // has no clip, and Sun is not there.
        Write("Scene/Den.scene.json", """
            { "floor": { "area": [0, 9, 0, 9], "paint": { "kind": "stones", "leafs": 40 } },
              "objects": [{ "name": "Cuts", "add": [{ "type": "SceneRoot", "cuts": ["Moon", "Sun"] }],
                "children": [{ "name": "Moon" }] }] }
            """);
        // The portrait names no joint, so it uses head, and the model Wolf has none.
        Write("UI/Wolf.sprite.json", """{ "size": [9, 9], "portrait": { "model": "Models/Monster/Wolf" } }""");
        // The second child has two mistakes on one line. The text key is taken from what follows
        // the @.
        Write("UI/View/Den.ui.json", """
            { "name": "Den", "use": "UI/Part", "children": [{ "text": "@Den_Head" },
                { "text": "@Den_Hed", "alpha": 50 }] }
            """);
        // An entry may be a whole path or the beginning of one. The first matches the sprite
        // above, and no path starts with UI/Wolv.
        Write("LateResources.json", """["UI/Wolf.sprite.json", "UI/Wolv"]""");
        // Two ways of counting meet here. Checks of asset files count from 1, as in "children 2,
        // alpha", and the check of texts counts from 0, as in "children[1].text". Both mean the
        // same child of Den.ui.json.
        AssertWarnings("""
            Animation/beast.clips.json:2: run: there is no joint pau
            Effect/Bang.effect.json:2: parts 1, from: it is never shown, because the effect ends after 400 ms
            Effect/Bang.effect.json:3: parts 2, ms: it is cut off, because the effect ends after 400 ms
            Effect/Bang.effect.json:3: parts 2, level: it is never shown, because 2 is the highest quality level
            Effect/Bang.effect.json:4: parts 3, life: it is cut off, because the effect ends after 400 ms
            Effect/Bang.effect.json:4: parts 3, color: it is invisible, because the last two digits of the colour, its opacity, are 00
            Effect/Bang.effect.json:4: parts 3, burst: it is invisible, because its count or size is 0
            LateResources.json:1: [1]: no file path starts with UI/Wolv
            Models/Monster/Wolf.figure.json:1: stats: unknown key
            Models/Monster/Wolf.figure.json:2: states: there is no Animation/Unit
            Scene/Den.backdrop.json:2: layers 1, paint 1, colors: trees requires 4 colours
            Scene/Den.backdrop.json:2: layers 1, paint 1, cuont: unknown key
            Scene/Den.backdrop.json:3: layers 1, paint 2, kind: there is no stones here: the kinds are fill, stars, sun, clouds, ridge, towers, trees, grass
            Scene/Den.scene.json:1: floor, paint, leafs: unknown key
            Scene/Den.scene.json:2: objects 1, add 1, cuts: the object Cuts/Moon cannot be used as a cut scene, because it has no clip
            Scene/Den.scene.json:2: objects 1, add 1, cuts: there is no object Cuts/Sun
            UI/View/Den.ui.json:1: use: there is no UI/Part
            UI/View/Den.ui.json:2: children 2, alpha: a value from 0 to 1 is expected here, not 50
            UI/View/Den.ui.json:2: children[1].text: there is no text Den_Hed
            UI/Wolf.sprite.json:1: portrait, joint: Models/Monster/Wolf has no joint head
            """);
    }

    /// <summary>
    /// Compares the whole report at once, so a warning too many, a missing one or a different order
    /// fails the test just like a wrong word. The expected text comes from raw string literals,
    /// which keep the line endings of the source file. The warnings are joined with a line feed, so
    /// the source must be saved with line feeds too.
    /// </summary>
    private void AssertWarnings(string expected)
    {
        // Packs what the test and the constructor have written so far.
        var warnings = Pack();
        // Join calls ToString on each warning, which gives the path, the line and the message.
        // This check comes first because its failure shows the difference between the two texts.
        Assert.Equal(expected, string.Join('\n', warnings));
        // An error could have the same text as a warning, so the kind is checked separately. The
        // text of the entry serves as the failure message.
        Assert.All(warnings, one => Assert.True(one.IsWarning, one.ToString()));
        // The report alone would not show whether the packer went on to write its output.
        Assert.True(File.Exists(PackageFile));
    }
}
