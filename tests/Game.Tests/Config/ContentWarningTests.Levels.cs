/*
 * Writes small sets of level, room, table, script and server files, packs them and compares the
 * complete list of warnings with the expected text. Three tests plant mistakes, and the fourth
 * holds content that must bring no warning. The files of a test depend on each other: tables,
 * scripts and scenes supply the ids and names that valid entries find and wrong ones miss. The
 * number after a path is the line within the written text, counted from 1, so moving an entry
 * changes the report. AssertWarnings does the packing and must come after the last Write.
 */
namespace Frameward.Game.Tests.Config;

// Tests the warnings about levels, rooms and the configuration files of the local server.
public sealed partial class ContentWarningTests
{
    /// <summary>
    /// The small tables and scripts come first and define just enough names for the scene Glade to
    /// have both valid and broken references. Most mistakes stand beside a valid neighbour, which
    /// shows that the check does not report too much.
    /// </summary>
    [Fact]
    public void LevelErrorsAreReportedAsWarnings()
    {
        // Group 5 exists so that the first entry of the wave in Glade is found and the second,
        // with the ID 4, is reported. The monster -1 in the group brings no warning.
        Write("Config/Json/MonsterGroupsConfig.json", """[{ "id": 5, "monsters": [-1] }]""");
        // Entities 7 and 8 of Glade both refer to this NPC. The first is accepted and the second
        // is reported, because the room already has the NPC 2.
        Write("Config/Json/NPCsConfig.json", """[{ "id": 2 }]""");
        // Region 1 has a type that contradicts the RegionType 10 of entity 3, so the mismatch is
        // reported. Region 2 has the type 4, like the RegionType of its entity, and passes that
        // check, which leaves the missing pandoraId as its only warning.
        Write("Config/Json/SceneRegionsConfig.json", """[{ "id": 1, "type": 2, "timeLife": -1 }, { "id": 2, "type": 4, "timeLife": -1 }]""");
        // ShowTip is missing here, so an action that calls it is reported for the function name.
        // ShowNormalTip and ShowView exist, so their calls are checked further, down to the text
        // or view in the second string.
        Write("Lua/CsharpBridge.lua", "local Bridge = {} function Bridge.ShowNormalTip() end function Bridge.ShowView() end return Bridge");
        // Tip_Near is found by the first ShowNormalTip action of Glade, and Tip_Far in the second
        // is not.
        Write("Lua/Language/English.lua", "return { Tip_Near = 'Near' }");
        // The key 1 is the dialogue id. DialogView asks for 2 and is therefore reported.
        Write("Lua/Language/Dialogues.lua", "return { [1] = { text = 'Hello' } }");
        // The event name is put together at run time from "Wave" and a number. The condition on
        // Wave3 must be accepted because its beginning matches, while Howled matches nothing that
        // is sent.
        Write("Lua/Ui/Ask.lua", """return function(wave) BattleManager.Instance:SendPhaseCustomPreEvent("Wave" .. wave) end""");
        // The floor reaches from 0 to 9, so a birth position at x = -1 and an entity at x = 30 lie
        // outside. Region 3 is listed in phase 2, but phase 1 already waits for a unit to enter
        // it, so it is reported as not existing yet. Phases 3 and 4 lead to each other, yet no
        // path from phase 1 reaches them: being the target of a GotoDestPhase is not enough. The
        // event Rung is sent by an action in the last behaviour of phase 1 and so brings no
        // warning.
        Write("Config/LevelScene/Glade.json", """
            { "XSize": [0, 9], "YSize": [0, 9], "CameraXRange": [14, 15], "CameraZRange": [4, 4],
              "LeftBirthPosition": [{ "Position": [1, 0, 3] }, { "Position": [-1, 0, 3] }],
              "Entitys": [
                { "Globalid": 1, "Type": 1, "Position": [3, 0, 3], "UnlimitedWaves": true, "Rect": [2, 2], "Waves": [{ "Groups": [{ "ID": 5 }, { "ID": 4, "Weight": 1 }], "swapOp": { "swapParam": 500 } }] },
                { "Globalid": 2, "Type": 1, "Position": [30, 0, 3], "Waves": [{}] },
                { "Globalid": 3, "Type": 3, "RegionType": 10, "Resid": 1, "Position": [3, 0, 3] },
                { "Globalid": 4, "Type": 3, "RegionType": 4, "Resid": 2, "Position": [3, 0, 3] },
                { "Globalid": 4, "Type": 3, "RegionType": 2, "Dir": "Top", "Position": [3, 0, 3] },
                { "Globalid": 6, "Type": 1, "Position": [3, 0, 3] }, { "Globalid": 7, "Type": 0, "Resid": 2, "Position": [3, 0, 3] }, { "Globalid": 8, "Type": 0, "Resid": 2, "Position": [3, 0, 3] } ],
              "PhaseGroups": [{ "Phases": [
                { "GlobalId": 1, "entityIds": [1, 2, 9], "behaviors": [
                    { "enterCondition": [{ "enterCondition": "MonstersClean" }], "actionList": [{ "actionType": "GotoDestPhase", "intParams": [6] }, { "actionType": "GotoDestPhase", "intParams": [2] }] },
                    { "GlobalId": 2, "enterCondition": [{ "enterCondition": "RunDestBehavior" }], "conditions": [{ "conditionType": "RangeEnter", "intParams": [3] }, { "conditionType": "PhaseExit" }] },
                    { "enterCondition": [{ "isCustom": true, "customEvent": "Wave3" }, { "isCustom": true, "customEvent": "Howled" }, { "isCustom": true, "customEvent": "Rung" }] },
                    { "enterCondition": [{}], "actionList": [{ "actionType": "SetAiCustomField", "intParams": [1] }, { "actionType": "DialogView", "intParams": [2] }] },
                    { "actionList": [
                        { "actionType": "CsharpbridgeFunc", "stringParams": ["ShowNormalTip", "Tip_Near"] }, { "actionType": "CsharpbridgeFunc", "stringParams": ["ShowNormalTip", "Tip_Far"] },
                        { "actionType": "CsharpbridgeFunc", "stringParams": ["ShowTip"] }, { "actionType": "CsharpbridgeFunc", "stringParams": ["ShowView", "Embers"] },
                        { "actionType": "SendCustomBehaviorEvent", "stringParams": ["Rung"] } ] } ] },
                { "GlobalId": 2, "entityIds": [3, 4] },
                { "GlobalId": 2 },
                { "GlobalId": 3, "behaviors": [{ "enterCondition": [{ "enterCondition": "MonstersClean" }], "actionList": [{ "actionType": "GotoDestPhase", "intParams": [4] }] }] },
                { "GlobalId": 4, "behaviors": [{ "enterCondition": [{ "enterCondition": "MonstersClean" }], "actionList": [{ "actionType": "GotoDestPhase", "intParams": [3] }] }] } ] }] }
            """);
        // The camera stops at 10 while the room goes on to 19, so heroes can walk out of view. No
        // room refers to Path, which shows that a scene is checked even when it is not in use.
        Write("Config/LevelScene/Path.json", """{ "XSize": [0, 19], "YSize": [0, 9], "CameraXRange": [4, 10], "CameraZRange": [4, 4] }""");
        // Room 1 uses Glade and has a neighbour on the right side but none at the top, which is
        // what makes the Top portal in Glade lead nowhere. The id 2 is used twice, so lists of the
        // existing rooms read 1, 2, 2. Glade has PhaseGroups but no BossPhases, so it cannot serve
        // the BossRoom.
        Write("Config/LevelRoom/Wood.json", """
            { "Map": [[1, 4]],
              "Rooms": [
                { "GlobalId": 1, "SceneJson": "Glade", "RightDestGlobalId": 3 },
                { "GlobalId": 2, "SceneJson": "Glad", "LeftDestGlobalId": 2 },
                { "GlobalId": 2, "SceneJson": "Glade", "RoomType": "BossRoom" } ] }
            """);
        AssertWarnings("""
            Config/LevelRoom/Wood.json:1: Map[0][1]: there is no room 4: the rooms are 1, 2, 2
            Config/LevelRoom/Wood.json:3: Rooms[0].RightDestGlobalId: there is no room 3: the rooms are 1, 2, 2
            Config/LevelRoom/Wood.json:4: Rooms[1].SceneJson: there is no Config/LevelScene/Glad
            Config/LevelRoom/Wood.json:4: Rooms[1].LeftDestGlobalId: a room cannot be its own neighbour
            Config/LevelRoom/Wood.json:5: Rooms[2].GlobalId: another room has the id 2
            Config/LevelRoom/Wood.json:5: Rooms[2].RoomType: a BossRoom requires BossPhases in the scene Glade
            Config/LevelScene/Glade.json:1: CameraXRange: the camera never shows the room: the range is outside of XSize
            Config/LevelScene/Glade.json:2: LeftBirthPosition[1]: the cell is blocked, or outside of XSize and YSize
            Config/LevelScene/Glade.json:4: Entitys[0].Waves[0].Groups[1].ID: there is no MonsterGroupConfig 4
            Config/LevelScene/Glade.json:4: Entitys[0].Waves[0].Groups[0].Weight: a weight is required here, because one of the entries is chosen randomly
            Config/LevelScene/Glade.json:4: Entitys[0].Waves[0].swapOp.swapParam: it has no effect without conditionType Timmer
            Config/LevelScene/Glade.json:4: Entitys[0].Rect: it has no effect without SwapType RECT_SWAP
            Config/LevelScene/Glade.json:4: Entitys[0].UnlimitedWaves: the phase waits for the last monster, but the waves never end: set IgnoreMonsterClean as well
            Config/LevelScene/Glade.json:5: Entitys[1].Waves: the last wave has no monsters: add Groups to it
            Config/LevelScene/Glade.json:5: Entitys[1].Position: the cell is blocked, or outside of XSize and YSize
            Config/LevelScene/Glade.json:6: Entitys[2].Resid: region 1 is a BattlePortal, but the RegionType is RegionTrigger
            Config/LevelScene/Glade.json:7: Entitys[3].Resid: region 2 has no effect in a level, because it has no pandoraId
            Config/LevelScene/Glade.json:8: Entitys[4].Globalid: another entity has the id 4
            Config/LevelScene/Glade.json:8: Entitys[4].Resid: a value is required here
            Config/LevelScene/Glade.json:8: Entitys[4].Dir: the portal leads nowhere: room 1 has no neighbour in the direction Top
            Config/LevelScene/Glade.json:9: Entitys[5].Waves: a value is required here
            Config/LevelScene/Glade.json:9: Entitys[5].Globalid: the entity never appears: add 6 to the entityIds of a phase
            Config/LevelScene/Glade.json:9: Entitys[7].Resid: the NPC never appears, because the room already has the NPC 2
            Config/LevelScene/Glade.json:11: PhaseGroups[0].Phases[0].entityIds[2]: there is no entity 9 here: the existing ids are 1, 2, 3, 4, 4, 6, 7, 8
            Config/LevelScene/Glade.json:12: PhaseGroups[0].Phases[0].behaviors[0].actionList[0].intParams[0]: there is no phase 6 here: the existing ids are 1, 2, 2, 3, 4
            Config/LevelScene/Glade.json:13: PhaseGroups[0].Phases[0].behaviors[1].conditions[1].conditionType: PhaseExit never occurs
            Config/LevelScene/Glade.json:13: PhaseGroups[0].Phases[0].behaviors[1].enterCondition[0]: behaviour 2 never starts: no SendBehaviorEvent in its phase starts it
            Config/LevelScene/Glade.json:13: PhaseGroups[0].Phases[0].behaviors[1].conditions[0].intParams[0]: region 3 does not exist yet: add it to the entityIds of this phase or an earlier one
            Config/LevelScene/Glade.json:14: PhaseGroups[0].Phases[0].behaviors[2].enterCondition[1].customEvent: no script and no action sends the event Howled
            Config/LevelScene/Glade.json:15: PhaseGroups[0].Phases[0].behaviors[3].enterCondition[0]: a customEvent is required here
            Config/LevelScene/Glade.json:15: PhaseGroups[0].Phases[0].behaviors[3].actionList[0].intParams: SetAiCustomField requires the integers "spawn value", but the list has 1
            Config/LevelScene/Glade.json:15: PhaseGroups[0].Phases[0].behaviors[3].actionList[0].stringParams: SetAiCustomField requires the strings "field", but the list has 0
            Config/LevelScene/Glade.json:15: PhaseGroups[0].Phases[0].behaviors[3].actionList[1].intParams[0]: there is no dialogue 2
            Config/LevelScene/Glade.json:17: PhaseGroups[0].Phases[0].behaviors[4].actionList[1].stringParams[1]: there is no text Tip_Far
            Config/LevelScene/Glade.json:18: PhaseGroups[0].Phases[0].behaviors[4].actionList[2].stringParams[0]: there is no CsharpBridge function ShowTip
            Config/LevelScene/Glade.json:18: PhaseGroups[0].Phases[0].behaviors[4].actionList[3].stringParams[1]: no script defines a view Embers
            Config/LevelScene/Glade.json:21: PhaseGroups[0].Phases[2].GlobalId: another phase has the id 2
            Config/LevelScene/Glade.json:22: PhaseGroups[0].Phases[3].GlobalId: phase 3 never starts: no GotoDestPhase leads to it from the first phase
            Config/LevelScene/Glade.json:23: PhaseGroups[0].Phases[4].GlobalId: phase 4 never starts: no GotoDestPhase leads to it from the first phase
            Config/LevelScene/Path.json:1: CameraXRange: heroes at the end of the room are off-screen: the room reaches from 0 to 19
            """);
    }

    /// <summary>These values are valid, but the level would not do what its author expects.</summary>
    [Fact]
    public void MisunderstoodLevelFieldsAreReportedAsWarnings()
    {
        // Both rows set showTime and leave out limitTime, but only the first is reported. The
        // levelType 29 thus needs no time limit.
        Write("Config/Json/LevelsConfig.json", """
            [ { "id": 1, "levelType": 1, "battleType": 1, "showTime": 1 },
              { "id": 2, "levelType": 29, "battleType": 1, "showTime": 1 } ]
            """);
        // The row has no type, so the entities with the RegionTypes 2 and 11 can share it without
        // a mismatch being reported.
        Write("Config/Json/SceneRegionsConfig.json", """[{ "id": 1, "timeLife": -1 }]""");
        // Entity 1 has the SwapType that makes a radius count, but 2 mm puts its monsters at one
        // point. Entity 2 has a sensible 1500 and lacks the SwapType. In phase 1, the change to
        // phase 2 comes after 500 ms: SceneOver at 500 still runs and brings no warning, but
        // ShowBattleView at 1000 comes too late. Nothing leads back to phase 1, so the late action
        // cannot run on a second visit either.
        Write("Config/LevelScene/Yard.json", """
            { "XSize": [0, 9], "YSize": [0, 9], "CameraXRange": [4, 4], "Entitys": [
                { "Globalid": 1, "Type": 1, "Position": [3, 0, 3], "SwapType": "CIRCLE_SWAP", "Radius": 2, "Waves": [{ "Groups": [{}] }] },
                { "Globalid": 2, "Type": 1, "Position": [3, 0, 3], "Radius": 1500, "Waves": [{ "Groups": [{}] }] },
                { "Globalid": 3, "Type": 3, "RegionType": 2, "Dir": "Left", "Resid": 1, "Position": [3, 0, 3] },
                { "Globalid": 4, "Type": 3, "RegionType": 11, "Resid": 1, "Position": [3, 0, 3] },
                { "Globalid": 5, "Type": 3, "RegionType": 2, "Dir": "Right", "Resid": 1, "Position": [3, 0, 3] } ],
              "PhaseGroups": [{ "Phases": [
                { "GlobalId": 1, "entityIds": [1, 2, 3], "behaviors": [{ "conditions": [{ "conditionType": "MonsterDead", "intParams": [1, 2] }],
                  "actionList": [{ "actionType": "SceneOver", "delayTime": 500 }, { "actionType": "GotoDestPhase", "intParams": [2], "delayTime": 500 }, { "actionType": "ShowBattleView", "delayTime": 1000 }] }] },
                { "GlobalId": 2, "entityIds": [4], "behaviors": [{ "actionList": [{ "actionType": "GotoDestPhase", "intParams": [3] }] }] },
                { "GlobalId": 3, "entityIds": [5] } ] }] }
            """);
        // The marker warning names portal 3, which comes from phase 1 and is still in the room
        // when phase 2 adds marker 4. Portal 5 appears one phase later and is not named. For the
        // condition on two monsters, the report points to the second value, intParams[1], because
        // the first is the one that counts.
        AssertWarnings("""
            Config/Json/LevelsConfig.json:1: [0].limitTime: a time limit is required here, otherwise the battle is lost as soon as it starts. For a level without a limit, set showTime to 0
            Config/LevelScene/Yard.json:2: Entitys[0].Waves[0].Groups[0].ID: a value is required here
            Config/LevelScene/Yard.json:2: Entitys[0].Radius: all monsters spawn at the same point: the radius of a spawn point is in mm, for example 1500
            Config/LevelScene/Yard.json:3: Entitys[1].Waves[0].Groups[0].ID: a value is required here
            Config/LevelScene/Yard.json:3: Entitys[1].Radius: it has no effect without SwapType CIRCLE_SWAP
            Config/LevelScene/Yard.json:8: PhaseGroups[0].Phases[0].behaviors[0].conditions[0].intParams[1]: only the first value has an effect: write one condition for each id
            Config/LevelScene/Yard.json:9: PhaseGroups[0].Phases[0].behaviors[0].actionList[2].delayTime: the action does not run, because phase 2 starts after 500 ms
            Config/LevelScene/Yard.json:10: PhaseGroups[0].Phases[1].entityIds: heroes controlled by the computer do not walk to the marker 4, because the room also has the BattlePortal 3
            """);
    }

    /// <summary>
    /// Three server files share one hero file and one room file. The content behind them is
    /// complete enough that the report holds nothing but mistakes in Config/Server.
    /// </summary>
    [Fact]
    public void ServerFileErrorsAreReportedAsWarnings()
    {
        // Den and DenKept use level 1, where all heroes belong to camp 0. Teams uses level 3,
        // whose mode sets three seats against three.
        Write("Config/Json/LevelsConfig.json", """[{ "id": 1 }, { "id": 3, "levelType": 25, "battleType": 2 }]""");
        // The hero Wolf refers to this job by its jobId 1. The row fills in the values a job is
        // checked for, and its attributes, model and clips are written below, so that JobsConfig
        // itself stays out of the report.
        Write("Config/Json/JobsConfig.json",
            """[{ "id": 1, "aniClipPath": "beast", "jobAttrId": 1, "modelResId": "Wolf", "weight": 1000, "runSpeed": 5, "staticHurtBoxSizes": [1, 2, 1] }]""");
        // Found by the jobAttrId 1 of the job.
        Write("Config/Json/UnitAttrsConfig.json", """[{ "id": 1, "maxHp": 9 }]""");
        // The model of a job is looked up in Models/Actor, unlike that of a monster, which belongs
        // in Models/Monster.
        Write("Models/Actor/Wolf.figure.json", """{ "joints": [{ "name": "paw" }] }""");
        // The clips idle and hit are both needed, because the constructor names them as the
        // animations of units in BattleGlobalConfig.
        Write("Animation/beast.clips.json", """{ "idle": { "length": 1 }, "hit": { "length": 1 } }""");
        // Item 5 can be used in a battle and item 4 cannot, so of the two items the hero carries,
        // the second is reported. Item 6 is left out on purpose, for a reward that refers to it.
        Write("Config/Json/ItemsConfig.json", """[{ "id": 4 }, { "id": 5, "canUseInBattle": true }]""");
        // The equipment must exist so that the last reward of Den passes the check of its id and
        // is reported for its empty equipDetail instead.
        Write("Config/Json/EquipsConfig.json", """[{ "id": 1 }]""");
        // Skill 200 exists but has no skillActon, which gives a different warning from skill 100,
        // which has no row.
        Write("Config/Json/SkillsConfig.json", """[{ "id": 200, "initialId": 200 }]""");
        // FinishGuideTip is what the verify setting of DenKept conflicts with. The scene alone is
        // valid, and so are Den and Teams, which play the same room without verify.
        Write("Config/LevelScene/Hall.json", """
            { "BirthPosition": [{}, {}, {}, {}, {}], "PhaseGroups": [{ "Phases": [{ "behaviors": [{ "conditions": [{ "conditionType": "FinishGuideTip", "intParams": [1] }] }] }] }] }
            """);
        // Room 1 is the only room, so the startRoomId 1 is found in all three server files and the
        // roomId 7 in Den is not.
        Write("Config/LevelRoom/Halls.json", """{ "Rooms": [{ "GlobalId": 1, "SceneJson": "Hall" }] }""");
        // Each combo shows one or two mistakes: slot 12 is outside of the known slots, its skill
        // 100 has no row, skill 200 cannot be cast, and the third entry takes slot 1 a second
        // time. Den, DenKept and Teams all seat this hero, but its mistakes are reported once,
        // under the path of the hero file.
        Write("Config/Server/Heroes/Wolf.json", """
            { "roleBaseInfo": { "jobId": 1, "titleConfigId": 3 }, "mainPet": 4,
              "combos": [{ "slotId": 12, "skillIds": [100] }, { "slotId": 1, "skillIds": [200] }, { "slotId": 1 }],
              "itemConfig": { "items": [{ "key": 5 }, { "key": 4 }] } }
            """);
        // Factors are in thousandths and are added to 1000, so -1000 leaves 1000 - 1000 = 0 HP,
        // the first value that is not allowed. The rewards start with a valid entry, and each of
        // the others breaks one rule. The fourth has neither a type nor a count, but only the type
        // is reported. The key 7 under drops is the id of a monster or a destructible object and
        // has nothing to do with the roomId 7 above it.
        Write("Config/Server/Den.json", """
            { "levelInfo": { "levelId": 1, "roomConfig": "Halls", "startRoomId": 1, "monsterHpFactor": -1000, "buffList": [{ "attachType": 9 }],
                "roomInfos": [{ "roomId": 7 }] },
              "seats": [{ "hero": "Wolf", "camp": 1 }],
              "drops": { "7": [] },
              "rewards": [{ "type": 1, "id": 5, "count": 1 }, { "type": 1, "id": 6, "count": 1 }, { "type": 1, "id": 5 }, { "id": 5 },
                { "type": 2, "id": 1, "count": 1, "equipDetail": null }] }
            """);
        // This file leaves out the mistakes of Den, so that verify together with the waiting phase
        // is the one thing to report.
        Write("Config/Server/DenKept.json",
            """{ "levelInfo": { "levelId": 1, "roomConfig": "Halls", "startRoomId": 1 }, "seats": [{ "hero": "Wolf" }], "verify": true }""");
        // The camps are 0, 0, 0, 0 and 1, because a seat without a camp counts as camp 0. The
        // fourth seat should be in camp 1 and is reported as seats[3], while the fifth is right.
        // The missing sixth seat is a separate warning for the whole list.
        Write("Config/Server/Teams.json", """
            { "levelInfo": { "levelId": 3, "roomConfig": "Halls", "startRoomId": 1 },
              "seats": [{ "hero": "Wolf" }, { "hero": "Wolf", "robot": 1 }, { "hero": "Wolf", "robot": 1 },
                { "hero": "Wolf", "robot": 1 }, { "hero": "Wolf", "camp": 1, "robot": 1 }] }
            """);
        // The file names are compared by character code, so Den.json comes before DenKept.json,
        // and both come before the folder Heroes. A value that is missing, such as the level of
        // the hero, is reported on the line of the object that lacks it.
        AssertWarnings("""
            Config/Server/Den.json:1: levelInfo.monsterHpFactor: it must be greater than -1000, because -1000 reduces the attribute to 0
            Config/Server/Den.json:1: levelInfo.buffList[0].attachType: no unit receives the buff, because the type selects none: the values are 0 None, 1 AllHero, 2 Boss, 3 EliteMonster, 4 AllMonster
            Config/Server/Den.json:2: levelInfo.roomInfos[0].roomId: there is no room 7: the rooms are 1
            Config/Server/Den.json:3: seats[0].camp: it must be 0, the camp of all heroes in this mode
            Config/Server/Den.json:4: drops.7: there is no MonsterConfig or DestructConfig 7
            Config/Server/Den.json:5: rewards[1].id: there is no ItemConfig 6
            Config/Server/Den.json:5: rewards[2].count: a count above 0 is required here
            Config/Server/Den.json:5: rewards[3].type: a type is required here: the types are 1 ItemConfig, 2 EquipConfig, 3 CurrencyConfig, 4 FashionConfig, 8 BadgeConfig
            Config/Server/Den.json:6: rewards[4].equipDetail: a baseInfo with the configId 1 is required here
            Config/Server/DenKept.json:1: verify: a phase waits for FinishGuideTip, which only one client detects, so the clients would calculate different battles
            Config/Server/Heroes/Wolf.json:1: roleBaseInfo.titleConfigId: there is no TitleEquipConfig 3
            Config/Server/Heroes/Wolf.json:1: roleBaseInfo.level: the level must be at least 1
            Config/Server/Heroes/Wolf.json:1: mainPet: there is no pet with the uid 4
            Config/Server/Heroes/Wolf.json:2: combos[0].skillIds[0]: there is no SkillConfig 100
            Config/Server/Heroes/Wolf.json:2: combos[0].slotId: there is no slot 12: 0 is the attack, 1 to 4 are skills, and 8 is the dodge
            Config/Server/Heroes/Wolf.json:2: combos[1].skillIds[0]: skill 200 cannot be cast, because it has no skillActon
            Config/Server/Heroes/Wolf.json:2: combos[2].slotId: slot 1 already has skills
            Config/Server/Heroes/Wolf.json:3: itemConfig.items[1].key: item 4 cannot be used in a battle without canUseInBattle in its row
            Config/Server/Teams.json:2: seats: this mode requires 6 seats, not 5
            Config/Server/Teams.json:3: seats[3].camp: the first 3 seats must have the camp 0, and the others the camp 1
            """);
    }

    /// <summary>
    /// This content looks wrong but is valid, because scripts can move regions, create bosses, and build event names at run time. A phase continues its delayed
    /// actions when it starts again.
    /// </summary>
    [Fact]
    public void UnusualButValidContentCausesNoWarnings()
    {
        // The attributes of monster 1, which refers to them by attrId.
        Write("Config/Json/UnitAttrsConfig.json", """[{ "id": 1, "maxHp": 9 }]""");
        // Both entries in the second wave of entity 1 use this group, which in turn needs monster
        // 1.
        Write("Config/Json/MonsterGroupsConfig.json", """[{ "id": 1, "monsters": [1] }]""");
        // Supplies the status for the buffType 51 of the buff in the next table.
        Write("Config/Json/BuffStatussConfig.json", """[{ "id": 51 }]""");
        // With the cycleType 1 a buff needs no duration, so leaving it out is valid here.
        Write("Config/Json/BuffsConfig.json", """[{ "id": 1, "buffType": 51, "prob": 5, "cycleType": 1 }]""");
        // Row 400 has no skillActon, but its level 1 does, at the id 400 + 1 = 401. The monster
        // can therefore cast skill 400, and the warning about skills that cannot be cast must not
        // appear.
        Write("Config/Json/SkillsConfig.json", """
            [{ "id": 300, "initialId": 300, "skillActon": "Knell" }, { "id": 400, "initialId": 400 }, { "id": 401, "initialId": 400, "level": 1, "skillActon": "Knell" }]
            """);
        // The relatedId 1 is found among the monsters.
        Write("Config/Json/SummonsConfig.json", """[{ "id": 1, "relatedId": 1, "skillLvSource": 1 }]""");
        // No attack box stores units under the tag rope, but with isGrabTag false the tag is not
        // used, so it needs no source. The animation ends at frame 8, the last one of 9, and
        // logicTotalFrame may be equal to totalFrame.
        Write("Config/SkillAction/Knell.json", """
            { "totalFrame": 9, "logicTotalFrame": 9, "elementList": [
              { "type": "FrameGrab", "startFrame": 1, "endFrame": 5, "isGrabTag": false, "grabTag": "rope" }, { "type": "Animation", "res": "idle", "endFrame": 8 } ] }
            """);
        // The joint paw is the one that the idle clip moves.
        Write("Models/Monster/Wolf.figure.json", """{ "joints": [{ "name": "paw" }] }""");
        // An animation without a clipPath, like the one in Knell, finds idle here.
        Write("Animation/beast.clips.json", """{ "idle": { "length": 1, "keys": [{ "at": 0, "paw": [1] }] }, "hit": { "length": 1 } }""");
        // The row leaves out weight, moveAniSpeed and effectScale as well as canBeAttack, and that
        // combination brings no warning.
        Write("Config/Json/MonstersConfig.json", """
            [{ "id": 1, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "attackSkillID": 300, "skillIDs": [400], "aiMod": "Bomb" }]
            """);
        // The minimum and maximum distance are both 0. Equal limits are valid, since only a
        // minimum above the maximum is reported.
        Write("Ai/Bomb.xml", """<tree><sequence><action call="Action_MonsterUseSkill(300, 0, 0)"/><wait/></sequence></tree>""");
        // The first link of a chain: the region refers to the pandora, the pandora to this script
        // row, and the row to Bell.lua by name.
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Bell" }]""");
        // Connects region 1 with the script Bell.
        Write("Config/Json/BattlePandorasConfig.json", """[{ "id": 1, "scriptId": 1 }]""");
        // The pandoraId gives the region an effect in a level. Without one, it would be reported
        // as having none.
        Write("Config/Json/SceneRegionsConfig.json", """[{ "id": 1, "validTimeLife": -1, "timeLife": -1, "pandoraId": 1 }]""");
        // The event name ends in a uid known only at run time, so the packer can compare no more
        // than its beginning. Tolled3 in the scene must match.
        Write("Lua/pandora/Bell.lua", """Bell = {} function Bell:OnInit(owner, uid) PandoraSystem.SendScenePhaseCustomEvent("Tolled" .. uid) end""");
        // The empty first wave is valid because a later one has monsters: only the last wave must
        // have some. A weight of 0 counts as given. Region 3 stands outside of the floor at x =
        // -30, where a monster would be reported. SceneOver comes 500 ms after the change to phase
        // 2, but phase 2 leads back to phase 1, so the action can still run. That return is the
        // difference from the late action in Yard.
        Write("Config/LevelScene/Den.json", """
            { "XSize": [0, 9], "YSize": [0, 9], "CameraXRange": [4, 4], "Entitys": [
                { "Globalid": 1, "Type": 1, "Position": [3, 0, 3], "SwapType": "CIRCLE_SWAP", "Radius": 500, "Waves": [{}, { "Groups": [{ "ID": 1, "Weight": 1 }, { "ID": 1, "Weight": 0 }] }] },
                { "Globalid": 3, "Type": 3, "RegionType": 10, "Resid": 1, "Position": [-30, 0, 3] } ],
              "BossPhases": [
                { "GlobalId": 1, "entityIds": [1, 3], "behaviors": [{ "enterCondition": [{ "isCustom": true, "customEvent": "Tolled3" }],
                  "actionList": [{ "actionType": "GotoDestPhase", "intParams": [2] }, { "actionType": "SceneOver", "delayTime": 500 }] }] },
                { "GlobalId": 2, "behaviors": [{ "enterCondition": [{ "enterCondition": "SceneBossDead" }, { "enterCondition": "MonsterHp", "intParams": [1, 50] }],
                  "actionList": [{ "actionType": "GotoDestPhase", "intParams": [1] }] }] } ] }
            """);
        // Without warnings there is nothing to check for IsWarning, so the comparison of the text
        // and the existence of the package decide the result.
        AssertWarnings("");
    }
}
