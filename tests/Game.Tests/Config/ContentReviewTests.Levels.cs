/*
 * Packs small made-up content folders and compares the mistakes that ContentPacker.Pack reports,
 * as text. A test writes tables, scenes, rooms, scripts and server set-ups with Write, most of
 * them wrong in one chosen way, and then packs once everything is in place. AssertMistakes
 * compares the complete list, so a message too many fails as well as one too few; two tests filter
 * the list instead, because their content is too sparse to be free of other mistakes. Messages
 * name the text row of the JSON, so moving an entry to another row changes what is expected.
 */
namespace Frameward.Game.Tests.Config;

// Levels: what waits for what cannot come, places that must agree, and modes that lack something.
public sealed partial class ContentReviewTests
{
    /// <summary>
    /// Puts many mistakes into one scene and one room file. Correct neighbours stand beside some of
    /// them, such as the second birth position at x 1, to show that the check does not report too
    /// much.
    /// </summary>
    [Fact]
    public void WhatKeepsALevelFromGoingOnIsNamedWhereItStands()
    {
        // Though empty, this table takes part: the scene's SceneVisibleType is looked up in it,
        // and nobodys is not found.
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        Write("Config/Json/MonsterGroupsConfig.json", """[{ "id": 5, "monsters": [-1] }]""");
        // Region 1 lacks a timeLife and region 2 a pandoraId. Both are also used in the scene
        // below, where their types 2 and 4 are compared with the RegionType of the entities.
        Write("Config/Json/SceneRegionsConfig.json", """[{ "id": 1, "type": 2 }, { "id": 2, "type": 4, "timeLife": -1 }]""");
        // Dialogue 1 exists, so what is wrong with FinishDialog 1 in the scene is that no
        // DialogView opens it.
        Write("Lua/Language/Dialogues.lua", "return { [1] = {} }");
        // The numbers depend on each other. XSize runs from 0 to 9, so a hero who comes in on the
        // left must not appear at x 8, and x 30 is out of reach. A Radius of 1500 makes a region
        // 3000 wide. Phase 1 waits for MonstersClean while entity 1 has UnlimitedWaves, and its
        // RangeEnter asks for region 2, which belongs to phase 2. Phase 2 leads on to phase 3
        // without a condition, so its monsters would be skipped.
        Write("Config/LevelScene/Glade.json", """
            { "XSize": [0, 9], "YSize": [0, 9], "CameraXRange": [4, 5], "CameraZRange": [4, 4], "SceneVisibleType": "nobodys",
              "LeftBirthPosition": [{ "Position": [8, 0, 3] }, { "Position": [1, 0, 3], "Angle": 900 }],
              "Entitys": [
                { "Globalid": 1, "Type": 1, "Position": [3, 0, 3], "UnlimitedWaves": true, "Rect": [2, 2], "Waves": [{ "SwapDelay": 2, "Groups": [{ "ID": 5 }, { "ID": 5 }], "swapOp": { "swapParam": 500 } }] },
                { "Globalid": 2, "Type": 3, "RegionType": 10, "Resid": 1, "Position": [3, 0, 3], "Radius": 1500 },
                { "Globalid": 3, "Type": 3, "RegionType": 2, "Resid": 1, "Dir": "Top", "Position": [1, 0, 3] },
                { "Globalid": 4, "Type": 3, "RegionType": 2, "Resid": 1, "Dir": "Right", "Position": [7, 0, 3], "Rect": [2, 2] },
                { "Globalid": 5, "Type": 1, "Position": [3, 0, 3], "IsDisabledAIOnCreat": true, "Waves": [{ "Groups": [{ "ID": 5 }] }, {}] },
                { "Globalid": 6, "Type": 3, "RegionType": 4, "Resid": 2, "Position": [30, 0, 3] } ],
              "PhaseGroups": [{ "Phases": [
                { "GlobalId": 1, "entityIds": [1, 3, 4], "behaviors": [
                    { "GlobalId": 1, "enterCondition": [{ "enterCondition": "MonstersClean" }], "actionList": [{ "actionType": "GotoDestPhase", "intParams": [2], "delayTime": 1 }] },
                    { "GlobalId": 2, "enterCondition": [{ "enterCondition": "RunDestBehavior" }], "conditions": [{ "conditionType": "RangeEnter", "intParams": [2] }] },
                    { "GlobalId": 3, "conditions": [{ "conditionType": "FinishDialog", "intParams": [1] }, { "conditionType": "PhaseExit" }] },
                    { "GlobalId": 4, "enterCondition": [{ "enterCondition": "MonsterHp", "intParams": [1, 5] }], "actionList": [{ "actionType": "InputManagerEnable", "intParams": [0] }] } ] },
                { "GlobalId": 2, "entityIds": [2, 5, 6], "behaviors": [{ "actionList": [{ "actionType": "GotoDestPhase", "intParams": [3] }] }] },
                { "GlobalId": 3 } ] }] }
            """);
        // The Map puts 1, 2 and 3 in a row, so the way from 1 straight to 3 skips a room. Room 2
        // has a way out but none of the others leads in, and room 3 leads to itself. The three
        // rooms share the scene Glade, yet its portal without a neighbour is reported once, for
        // room 1.
        Write("Config/LevelRoom/Wood.json", """
            { "Map": [[1, 2, 3]],
              "Rooms": [
                { "GlobalId": 1, "SceneJson": "Glade", "RightDestGlobalId": 3 },
                { "GlobalId": 2, "SceneJson": "Glade", "LeftDestGlobalId": 1 },
                { "GlobalId": 3, "SceneJson": "Glade", "LeftDestGlobalId": 3 } ] }
            """);
        // Messages are sorted by file and then by text row; those for the same row keep the order
        // in which they were found. When a check is added, its message has to be put in at that
        // place.
        AssertMistakes("""
            Config/Json/SceneRegionsConfig.json:1: [0].timeLife: without a value here it does nothing
            Config/Json/SceneRegionsConfig.json:1: [1].pandoraId: without a script it does nothing in a level
            Config/LevelRoom/Wood.json:3: Rooms[0].RightDestGlobalId: in the Map, room 3 does not lie next to 1
            Config/LevelRoom/Wood.json:4: Rooms[1].GlobalId: nobody reaches room 2: no neighbour has a portal to it
            Config/LevelRoom/Wood.json:5: Rooms[2].LeftDestGlobalId: the way leads back into the same room
            Config/LevelScene/Glade.json:1: SceneVisibleType: there is no BattleGlobalConfig nobodys
            Config/LevelScene/Glade.json:2: LeftBirthPosition[0]: heroes appear at the other end of the room than they come in
            Config/LevelScene/Glade.json:2: LeftBirthPosition[1].Angle: it is in degrees
            Config/LevelScene/Glade.json:4: Entitys[0].Waves[0].Groups[1].Weight: one of these is drawn by weight: without any it never comes
            Config/LevelScene/Glade.json:4: Entitys[0].Waves[0].SwapDelay: 2 is too small: times here are in ms, 1000 for a second
            Config/LevelScene/Glade.json:4: Entitys[0].Rect: it counts only with the SwapType RECT_SWAP
            Config/LevelScene/Glade.json:4: Entitys[0].Waves[0].swapOp: swapParam and the conditionType Timmer count only together
            Config/LevelScene/Glade.json:4: Entitys[0].UnlimitedWaves: phase 1 waits forever for its end: IgnoreMonsterClean belongs here too
            Config/LevelScene/Glade.json:5: Entitys[1].Radius: it is 3000 wide and 3000 deep: that is in world units
            Config/LevelScene/Glade.json:5: Entitys[1].Resid: 1 is a BattlePortal, but RegionType says RegionTrigger
            Config/LevelScene/Glade.json:6: Entitys[2].Dir: the portal leads nowhere: room 1 has no neighbour Top
            Config/LevelScene/Glade.json:7: Entitys[3].Rect: it counts only with the RegionShape Rectangle
            Config/LevelScene/Glade.json:8: Entitys[4].Waves: the last wave brings nobody: it has no groups
            Config/LevelScene/Glade.json:8: Entitys[4].IsDisabledAIOnCreat: its monsters never wake: that takes EnableAllMonsterAI, or the end of a DialogView
            Config/LevelScene/Glade.json:9: Entitys[5].Position: nobody can reach it: its cells are blocked, or lie outside of XSize and YSize
            Config/LevelScene/Glade.json:12: PhaseGroups[0].Phases[0].behaviors[0].actionList[0].delayTime: 1 is too small: times here are in ms, 1000 for a second
            Config/LevelScene/Glade.json:13: PhaseGroups[0].Phases[0].behaviors[1].enterCondition[0]: RunDestBehavior 2 never comes: no SendBehaviorEvent brings it
            Config/LevelScene/Glade.json:13: PhaseGroups[0].Phases[0].behaviors[1].conditions[0].intParams[0]: region 2 is not there yet: neither this phase nor one before it has it
            Config/LevelScene/Glade.json:14: PhaseGroups[0].Phases[0].behaviors[2].conditions[0]: FinishDialog 1 never comes: no DialogView brings it
            Config/LevelScene/Glade.json:14: PhaseGroups[0].Phases[0].behaviors[2].conditions[1]: PhaseExit never comes: nothing in the game tells of it
            Config/LevelScene/Glade.json:15: PhaseGroups[0].Phases[0].behaviors[3].enterCondition[0].intParams[1]: 5 is too small: it is in thousandths, 1000 for 1
            Config/LevelScene/Glade.json:15: PhaseGroups[0].Phases[0].behaviors[3].actionList[0]: it stays so: no InputManagerEnable with 1 follows
            Config/LevelScene/Glade.json:16: PhaseGroups[0].Phases[1].behaviors[0].actionList: the phase is left at once, without its monsters: no condition waits for their end
            """);
    }

    /// <summary>
    /// Shows when waiting for SceneBossDead is right. It is correct in phase 1, where the boss
    /// comes with the first wave, and wrong in phase 2, where he comes with the second and the
    /// condition would hold before he is there.
    /// </summary>
    [Fact]
    public void ABossWhoComesLaterAndARegionThatMonstersUseUpAreNamed()
    {
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        Write("Config/Json/MonstersConfig.json", """[{ "id": 1, "type": 1 }, { "id": 2, "type": 3 }]""");
        // Type 3 marks the boss in MonstersConfig, so group 6 brings him and group 5 an ordinary
        // monster. The waves below differ just in which group comes first.
        Write("Config/Json/MonsterGroupsConfig.json", """[{ "id": 5, "monsters": [1] }, { "id": 6, "monsters": [2] }]""");
        Write("Config/Json/SceneRegionsConfig.json", """[{ "id": 1, "type": 10, "timeLifeType": 1, "timeLife": 400 }]""");
        // The second behavior of phase 2 also waits for SceneBossDead, but together with
        // MonsterDead 2, and that is enough to make it right. Region 3 ends 400 ms after its first
        // visitor and shares its phase with monsters, who may be that visitor.
        Write("Config/LevelScene/Den.json", """
            { "Entitys": [
                { "Globalid": 1, "Type": 1, "Waves": [{ "Groups": [{ "ID": 6 }] }] },
                { "Globalid": 2, "Type": 1, "Waves": [{ "Groups": [{ "ID": 5 }] }, { "Groups": [{ "ID": 6 }] }] },
                { "Globalid": 3, "Type": 3, "RegionType": 10, "Resid": 1 } ],
              "BossPhases": [
                { "GlobalId": 1, "entityIds": [1], "behaviors": [{ "enterCondition": [{ "enterCondition": "SceneBossDead" }], "actionList": [{ "actionType": "GotoDestPhase", "intParams": [2] }] }] },
                { "GlobalId": 2, "entityIds": [2, 3], "behaviors": [
                    { "conditions": [{ "conditionType": "SceneBossDead" }] },
                    { "conditions": [{ "conditionType": "SceneBossDead" }, { "conditionType": "MonsterDead", "intParams": [2] }] },
                    { "conditions": [{ "conditionType": "RangeEnter", "intParams": [3] }] } ] } ] }
            """);
        // The filter leaves out what else is missing in this sparse content. Since the path
        // BossPhases contains "Boss", any message about a phase here would still come through, so
        // the list also proves that the second behavior is accepted.
        Assert.Equal("""
            Config/LevelScene/Den.json:4: Entitys[2].Resid: a monster may use it up before a hero comes: 1 ends 400 ms after its first visitor. One with the timeLife -1 stays
            Config/LevelScene/Den.json:8: BossPhases[1].behaviors[0].conditions[0]: SceneBossDead holds at once: the boss of 2 does not come with its first wave. Wait for MonsterDead 2
            """, string.Join('\n', ContentPacker.Pack(_folder + "/content", _folder + "/content.zip").Select(one => one.ToString())
                .Where(one => one.Contains("Boss") || one.Contains("use it up"))));
    }

    [Fact]
    public void AViewThatNoScriptKnowsIsNamedAndAConditionInTheWrongList()
    {
        // The tables from here to SceneRegionsConfig form a chain, region to pandora to script to
        // Ring.lua, and it is complete. That leaves the missing validTimeLife as the region's one
        // mistake.
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        // A view counts as known when a script names it. Embers stands here as a plain string,
        // which is enough, while Embrs stands in no script.
        Write("Lua/Main.lua", """local views = { "Embers" }""");
        Write("Lua/pandora/Ring.lua", "Ring = {}");
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Ring" }]""");
        Write("Config/Json/BattlePandorasConfig.json", """[{ "id": 8, "scriptId": 1 }]""");
        Write("Config/Json/SceneRegionsConfig.json", """[{ "id": 1, "type": 10, "timeLife": -1, "pandoraId": 8 }]""");
        // Kept in a variable because the second half of the test packs the same level again with
        // one word changed.
        string level = """
            { "PhaseGroups": [{ "Phases": [{ "behaviors": [{ "enterCondition": [{ "enterCondition": "PhaseEnter" }], "actionList": [
                { "actionType": "CsharpbridgeFunc", "stringParams": ["ShowView", "Embers"] }, { "actionType": "CsharpbridgeFunc", "stringParams": ["ShowView", "Embrs"] } ] }] }] }] }
            """;
        Write("Config/LevelScene/Well.json", level);
        AssertMistakes("""
            Config/Json/SceneRegionsConfig.json:1: [0].validTimeLife: without a value here it does nothing
            Config/LevelScene/Well.json:2: PhaseGroups[0].Phases[0].behaviors[0].actionList[1].stringParams[1]: no script knows a view Embrs
            """);
        // RangeEnter is a conditionType and not an enterCondition. The region and the view Embrs
        // are as wrong as before, yet this is the one message expected: a word in the wrong list
        // is reported without the others.
        Write("Config/LevelScene/Well.json", level.Replace("PhaseEnter", "RangeEnter"));
        AssertMistakes("""
            Config/LevelScene/Well.json:1: PhaseGroups[0].Phases[0].behaviors[0].enterCondition[0].enterCondition: RangeEnter belongs under conditions, as a conditionType
            """);
    }

    /// <summary>
    /// Sets up one hero, one room and three battles, an endless one, one for a single hero and one
    /// for teams, and leaves something out for each. The tables for the job, its model and its
    /// clips are complete, so that they add no messages.
    /// </summary>
    [Fact]
    public void WhatAModeLacksIsNamedWhereItStands()
    {
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        Write("Config/Json/JobsConfig.json", """[{ "id": 1, "aniClipPath": "beast", "jobAttrId": 1, "modelResId": "Wolf", "runSpeed": 5, "staticHurtBoxSizes": [1, 2, 1] }]""");
        Write("Config/Json/UnitAttrsConfig.json", """[{ "id": 1, "maxHp": 9, "moveSpeedRate": 1 }]""");
        Write("Models/Actor/Wolf.figure.json", """{ "joints": [{ "name": "paw" }] }""");
        Write("Animation/beast.clips.json", """{ "idle": { "length": 1 } }""");
        // Skill 100 has a row, but for job 0, so hero Wolf with job 1 must not have it. Skills 200
        // and 300 have no row here, and for them no such message is expected.
        Write("Config/Json/JobSkillsConfig.json", """[{ "jobId": 0, "skillId": 100 }]""");
        Write("Config/Json/SkillsConfig.json", """
            [ { "id": 100, "initialId": 100, "skillActon": "Bite", "skillActonPvp": "Bite", "preConditions": [1] },
              { "id": 200, "initialId": 200, "skillHotkeyType": 80, "skillActon": "Bite", "preConditions": [1] }, { "id": 300, "initialId": 300, "skillHotkeyType": 32, "skillActon": "Bite", "preConditions": [1] } ]
            """);
        Write("Config/SkillAction/Bite.json", """{ "totalFrame": 9, "logicTotalFrame": 9 }""");
        // A goal is compared with what is possible: with a limitTime of 60 everybody stays under
        // 90 seconds, and 1001 is more than the full health of 1000. Levels 2 and 3 differ in the
        // battleType alone, so just level 2 is reported. Level 1 names the room file Maze, which
        // does not exist.
        Write("Config/Json/LevelsConfig.json", """
            [ { "id": 1, "levelType": 76, "battleType": 4, "showTime": 1, "limitTime": 60, "rooms": [{ "roomConfig": "Maze" }],
                "rankConditions": [{ "type": 2, "value": 90 }, { "type": 5, "value": 1001 }, { "type": 9 }] },
              { "id": 2, "levelType": 25, "battleType": 1 },
              { "id": 3, "levelType": 25, "battleType": 2 },
              { "id": 4, "battleType": 1 } ]
            """);
        Write("Config/Json/ItemsConfig.json", """[{ "id": 4 }, { "id": 5, "canUseInBattle": true }]""");
        // A row has to begin one after the end of the row before: after 20 comes 21, not 22. The
        // third row begins correctly with 41 after 40, so just its end, 4, is reported.
        Write("Config/Json/GreedWindingsConfig.json", """
            [ { "id": 1, "minGreed": 0, "maxGreed": 20 },
              { "id": 2, "minGreed": 22, "maxGreed": 40 },
              { "id": 3, "minGreed": 41, "maxGreed": 4 } ]
            """);
        Write("Config/Json/GreedCountConfigsConfig.json", """[{ "id": 1, "fixedGreed": 5 }]""");
        // Both rows exist, but the scene places 8 alone. So the drops for 7 are reported as
        // unreachable and not as unknown, and 8 is suggested.
        Write("Config/Json/DestructsConfig.json", """[{ "id": 7 }, { "id": 8 }]""");
        // The five birth positions are enough for the five seats of Teams.json. Phases of an
        // endless level count from 100, so 102 leaves a gap at 101.
        Write("Config/LevelScene/Hall.json", """
            { "BirthPosition": [{}, {}, {}, {}, {}], "Entitys": [{ "Globalid": 1, "Type": 2, "Resid": 8 }],
              "PhaseGroups": [{ "Phases": [{ "GlobalId": 100, "entityIds": [1], "behaviors": [{ "actionList": [{ "actionType": "GotoDestPhase", "intParams": [102] }] }] }, { "GlobalId": 102 }] }] }
            """);
        Write("Config/LevelRoom/Halls.json", """{ "Rooms": [{ "GlobalId": 1, "SceneJson": "Hall" }] }""");
        // Skill 200 lies on slots 7 and 6. Slot 7 is reported because no button casts it; slot 6
        // is not, because Pad.lua below casts it. Item 5 can be used in a battle and passes, item
        // 4 cannot.
        Write("Config/Server/Heroes/Wolf.json", """
            { "roleBaseInfo": { "jobId": 1, "titleConfigId": 3 }, "mainPet": 4,
              "combos": [{ "slotId": 12, "skillIds": [100] }, { "slotId": 7, "skillIds": [200] }, { "slotId": 5, "skillIds": [300] }, { "slotId": 6, "skillIds": [200] }],
              "itemConfig": { "items": [{ "key": 5 }, { "key": 4 }] } }
            """);
        Write("Lua/Ui/Pad.lua", "return function() BattleManager.Instance:FreeSkill(6, 0, 0) end");
        // This battle plays level 1 in Halls, although the level itself names Maze. Its
        // greedRewards cover grades 1 and 2 while GreedWindingsConfig has three rows, so grade 3
        // would give an empty chest.
        Write("Config/Server/Endless.json", """
            { "levelInfo": { "levelId": 1, "roomConfig": "Halls", "startRoomId": 1, "monsterHpFactor": 2, "buffList": [{ "attachType": 9 }],
                "roomInfos": [{ "roomId": 7 }] },
              "seats": [{ "hero": "Wolf", "camp": 1 }],
              "drops": { "7": [] },
              "greedRewards": { "1": [], "2": [] } }
            """);
        // Item 5 exists but no equipment 5 does, so the message can suggest that the type is meant
        // to be 1. Level 4 names no rooms, so Halls is no contradiction here.
        Write("Config/Server/Alone.json", """{ "levelInfo": { "levelId": 4, "roomConfig": "Halls", "startRoomId": 1 }, "seats": [{ "hero": "Wolf" }], "rewards": [{ "type": 2, "id": 5, "count": 1 }] }""");
        // A seat without a camp is in camp 0. The fourth seat therefore joins the first three,
        // which leaves one hero in camp 1 where three belong, and gives two messages.
        Write("Config/Server/Teams.json", """
            { "levelInfo": { "levelId": 3, "roomConfig": "Halls", "startRoomId": 1 },
              "seats": [{ "hero": "Wolf" }, { "hero": "Wolf" }, { "hero": "Wolf" },
                { "hero": "Wolf", "robot": 1 }, { "hero": "Wolf", "camp": 1, "robot": 1 }] }
            """);
        // Mistakes in Hall.json that come from the endless mode are reported there and not in
        // Endless.json, although the other two battles use the same room.
        AssertMistakes("""
            Config/Json/GreedCountConfigsConfig.json:1: [0].id: the last depth is 1 here, but 2 in the phases of the level
            Config/Json/GreedWindingsConfig.json:2: [1].minGreed: 21 belongs here: the rows count on without a gap
            Config/Json/GreedWindingsConfig.json:3: [2].maxGreed: it ends before it begins, with 41
            Config/Json/LevelsConfig.json:1: [0].rooms[0].roomConfig: there is no Config/LevelRoom/Maze; perhaps Config/LevelRoom/Halls
            Config/Json/LevelsConfig.json:2: [0].rankConditions[0].value: everybody reaches it: the level ends after 60 s
            Config/Json/LevelsConfig.json:2: [0].rankConditions[1].value: nobody reaches it: 1000 is full health
            Config/Json/LevelsConfig.json:2: [0].rankConditions[2].value: nobody reaches it: the goal BeatNumber counts only with the levelType 30
            Config/Json/LevelsConfig.json:3: [1].battleType: the levelType 25 needs 2 PVP
            Config/LevelScene/Hall.json:1: Entitys: an endless level needs an NPC with the functionType 44
            Config/LevelScene/Hall.json:1: Entitys: an endless level needs an NPC with the functionType 45
            Config/LevelScene/Hall.json:2: PhaseGroups[0].Phases[1].behaviors: nobody can win the level: none of its rooms has the action BulletTime, which ends it
            Config/LevelScene/Hall.json:2: PhaseGroups[0].Phases[1].GlobalId: phases of an endless level count from 100: 101 belongs here
            Config/Server/Alone.json:1: rewards[0].type: there is no EquipConfig 5: with the type 1 it is ItemConfig 5
            Config/Server/Endless.json:1: levelInfo.roomConfig: the level 1 has Maze
            Config/Server/Endless.json:1: levelInfo.monsterHpFactor: 2 is too small: it is in thousandths, 1000 for 1
            Config/Server/Endless.json:1: levelInfo.buffList[0].attachType: nobody gets the buff: there are 0 None, 1 AllHero, 2 Boss, 3 EliteMonster, 4 AllMonster
            Config/Server/Endless.json:2: levelInfo.roomInfos[0].roomId: there is no room 7: there are 1
            Config/Server/Endless.json:3: seats[0].camp: this hero would fight against the others: 0 is their camp
            Config/Server/Endless.json:4: drops.7: nobody drops it: no 7 comes in this level; perhaps 8
            Config/Server/Endless.json:5: greedRewards: the chest is empty at the grade 3 of GreedWindingsConfig
            Config/Server/Heroes/Wolf.json:1: roleBaseInfo.titleConfigId: there is no TitleEquipConfig 3
            Config/Server/Heroes/Wolf.json:1: roleBaseInfo.level: levels begin with 1
            Config/Server/Heroes/Wolf.json:1: mainPet: none of the pets has the uid 4
            Config/Server/Heroes/Wolf.json:2: combos[0].slotId: there is no slot 12: the attack lies on 0, skills on 1 to 4, the dodge on 8
            Config/Server/Heroes/Wolf.json:2: combos[0].skillIds[0]: 100 is another job's: JobSkillsConfig has no 100 for the job 1
            Config/Server/Heroes/Wolf.json:2: combos[1].slotId: slot 7 has no button: the one for skill 200 casts slot 8
            Config/Server/Heroes/Wolf.json:2: combos: the hero cannot strike: no attack lies on slot 0
            Config/Server/Heroes/Wolf.json:3: itemConfig.items[1].key: nobody can use item 4 in a battle: canUseInBattle is missing in its row
            Config/Server/Teams.json:2: seats: camp 1 has 1 of 3
            Config/Server/Teams.json:3: seats[3].camp: the first 3 seats are camp 0, the others camp 1
            """);
    }

    /// <summary>
    /// Compares two ways in which a phase can wait for something a player does. An event that a
    /// script sends with SendPhaseCustomPreEvent is accepted for several players, while
    /// FinishGuideTip is accepted for one player without verification.
    /// </summary>
    [Fact]
    public void WhatHappensOnOneClientAloneMustNotLeadABattleOfMany()
    {
        Write("Lua/Ui/Ask.lua", """return function() BattleManager.Instance:SendPhaseCustomPreEvent("Nodded") end""");
        // The script asks whether its owner is the hero of this client but just remembers the
        // answer. The filter below also looks for "differs", so a message about this script would
        // make the test fail.
        Write("Lua/pandora/Howl.lua", "Howl = {} function Howl:OnInit(owner) self.isOwn = owner == PandoraSystem.GetMainActorEntityId() end");
        Write("Config/Server/Heroes/Wolf.json", """{ "roleBaseInfo": { "jobId": 1, "level": 1 } }""");
        string seat = """{ "hero": "Wolf" }""";
        // Each pair holds a name and a piece of JSON without braces, which is set into the
        // behavior of the scene. The loop then builds a scene, a room and three battles from it:
        // one player, two players, and one player with verify.
        foreach (var (name, awaited) in ((string, string)[])[
            ("Nod", """ "enterCondition": [{ "isCustom": true, "customEvent": "Nodded" }] """), ("Tip", """ "conditions": [{ "conditionType": "FinishGuideTip", "intParams": [1] }] """)])
        {
            // Two birth positions, because the Duo battle puts two heroes into this scene.
            Write($"Config/LevelScene/{name}.json", $$"""{ "BirthPosition": [{}, {}], "PhaseGroups": [{ "Phases": [{ "behaviors": [{ {{awaited}} }] }] }] }""");
            Write($"Config/LevelRoom/{name}.json", $$"""{ "Rooms": [{ "GlobalId": 1, "SceneJson": "{{name}}" }] }""");
            string level = $$""" "levelInfo": { "levelId": 1, "roomConfig": "{{name}}", "startRoomId": 1 } """;
            Write($"Config/Server/{name}.json", $$"""{ {{level}}, "seats": [{{seat}}] }""");
            Write($"Config/Server/{name}Duo.json", $$"""{ {{level}}, "seats": [{{seat}}, {{seat}}] }""");
            Write($"Config/Server/{name}Kept.json", $$"""{ {{level}}, "seats": [{{seat}}], "verify": true }""");
        }
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        Write("Config/Json/JobsConfig.json", """[{ "id": 1 }]""");
        Write("Config/Json/LevelsConfig.json", """[{ "id": 1 }]""");
        // Of the six battles two are named: Tip with two players and Tip with verify. Tip with a
        // single player and the three Nod battles have to stay silent.
        Assert.Equal("""
            Config/Server/TipDuo.json:1: seats: a phase waits for FinishGuideTip, which comes on one client alone: other players and verifiers part from it
            Config/Server/TipKept.json:1: verify: a phase waits for FinishGuideTip, which comes on one client alone: other players and verifiers part from it
            """, string.Join('\n', ContentPacker.Pack(_folder + "/content", _folder + "/content.zip").Select(one => one.ToString())
                .Where(one => one.Contains("alone") || one.Contains("differs"))));
    }

    /// <summary>
    /// The archive lies beside the content folder and not in it, so it does not become part of what
    /// is packed. Raw strings keep the line breaks of the source, and the messages are joined with
    /// "\n", so the test sources have to be saved with plain line feeds.
    /// </summary>
    private void AssertMistakes(string expected) =>
        Assert.Equal(expected, string.Join('\n', ContentPacker.Pack(_folder + "/content", _folder + "/content.zip")));
}
