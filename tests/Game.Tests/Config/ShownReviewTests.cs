/*
 * Builds small content folders full of slips, packs each one and compares the complete list of
 * messages, in order, with the expected text. The first test covers slips in names, units and
 * ranges for scripts, interface, models, effects and sounds. The second covers entries that have
 * no effect because something else rules them out. Each test writes its content with Write and
 * then packs once. The instance owns a temporary folder, which Dispose deletes.
 */
namespace Frameward.Game.Tests.Config;

/// <summary>The same for what players see, hear and read, and for scripts: what could not be meant is named where it stands.</summary>
public sealed partial class ShownReviewTests : IDisposable
{
    /// <summary>
    /// xUnit creates an instance for each test, so each starts with an empty folder and sees no
    /// content of another.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("review").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// The slips refer to one another across the texts below, and the expected messages give their
    /// lines. Changing a text can therefore move or remove messages about another one.
    /// </summary>
    [Fact]
    public void WhatNobodyCanMeanIsNamedWhereItStands()
    {
        // idle is named here as the idle animation; Animation/slow.clips.json gives a clip of that
        // name without a loop.
        Write("Config/Json/BattleGlobalConfig.json", """{ "idleAniName": "idle" }""");
        // This is the only buff, so it is what the message about buff 6 suggests.
        Write("Config/Json/BuffsConfig.json", """[{ "id": 5, "prob": 1000, "cycleType": 1 }]""");
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Howl" }]""");
        Write("Lua/App/Keys.lua", "local bound = { attack = { \"J\", \"Jj\" } }");
        Write("Lua/pandora/Howl.lua", "Howl = { OnInit = function() end }");
        Write("Lua/pandora/Snarl.lua", """
            local PREY, SOON = 6, 2
            local RATE, bites = 0.5, 0
            Snarl = {}
            function Snarl:OnInit(owner, _, _, _, args)
              PandoraSystem.AddBuffWithUnit(owner, owner, PREY, 0)
              PandoraSystem.AddBuffWithUnit(owner, 7)
              PandoraSystem.AddUnitTimer(owner, "snarl", SOON, self, self.Snap)
              PandoraSystem.ChangeAtkRate(owner, RATE)
              PandoraSystem.PlayBindEffect(owner, "Bangg", "Bind_Chest")
              self:Wait(SOON, self:Bite())
              self.Bite()
              self:On("OnHurted", args.victim)
              rage = math.random(9) ^ 2 + os.time()
            end
            function Snarl:Bite() bites = bites + 1 end
            function Howl:Yelp() self:Yelp() end
            function Snarl:On(event) self.event = event end
            function Snarl:Wait(ms, handler) self.handler = handler end
            function Snarl:Leap(who, far) PandoraSystem.ForceSetPosition(who, far + 1, 0, 0) end
            function Snarl:Flee(who) self:Leap(who, RATE) end
            """);
        Write("Lua/Main.lua", """
            Main = { views = { "Den", "Views.DenView" } }
            """);
        Write("Lua/Ui/Text.lua", """
            local Text = {}
            function Text.get(key, ...) return key.text:format(...) end
            return Text
            """);
        Write("Lua/Ui/View.lua", """
            local View = {}
            function View:find(path) return path end
            return View
            """);
        Write("Lua/Views/DenView.lua", """
            local Text = require "Ui.Text"
            local Den = { layout = "Den", on = {} }
            function Den:open()
              self:find("Panel/Hed")
              Text.get("Den_Hed")
              Text.get("Den_Count", 1)
              Text:get("Den_Head")
              Den.picture = "UI/View/Dem"
              Txt.get()
            end
            """);
        Write("Lua/Views/PitView.lua", "return require 'Ui.View'");
        Write("Lua/Language/English.lua", """
            return {
              Den_Head = "The <colr=gold>den",
              Den_Count = "%s of %s", Den_Share = "%s% left",
              Den_Head = "Press {atack} or {attack",
            }
            """);
        Write("Lua/Language/GuideTips.lua", """
            return { [1] = { ends = 5 },
              [2] = { text = "Wait", ends = 5000 } }
            """);
        // Pit below uses this part and names a child Titel. Since the part has only Title, the
        // name matches nothing.
        Write("UI/Part.ui.json", """{ "name": "Part", "children": [{ "name": "Title" }] }""");
        Write("UI/View/Pit.ui.json", """{ "name": "Pit", "use": "UI/Part", "children": [{ "name": "Titel" }] }""");
        // Two messages come from this: blom is none of the four known effects, and an amount of 50
        // is far above the full strength of 1.
        Write("Scene/Pit.look.json", """{ "blom": { "amount": 50 } }""");
        Write("Scene/Pit.scene.json", """{ "objects": [{ "name": "Gate", "add": [{ "type": "SceneRoot", "cuts": ["Gat"] }] }] }""");
        Write("Animation/Unit.states.json", """{ "states": ["idle"] }""");
        // The text lacks the @ that marks a key, so players would read Den_Head itself. The second
        // Head is hidden behind the first, because a search by name stops at the first match.
        Write("UI/View/Den.ui.json", """
            { "name": "Den", "children": [{ "name": "Panel", "alpha": 50, "children": [
                { "name": "Head", "text": "Den_Head" },
                { "name": "Head", "at": [9000, 0] } ] }] }
            """);
        // Without a height there is no telling where to put what floats above the unit, so it
        // would stand at its feet.
        Write("Models/Monster/Mole.figure.json", """{ "joints": [{ "name": "pawR" }], "states": "Animation/Unit" }""");
        // The picture is 9 wide, and 20 is far beyond that.
        Write("UI/Fang.sprite.json", """{ "size": [9, 9], "shapes": [{ "disc": [20, 4, 3] }] }""");
        // Only the ending differs from the sprite above: one letter is missing, so nothing would
        // read it.
        Write("UI/Fang.sprit.json", "{}");
        // Entries are beginnings of paths. UI/Fang finds the sprite, while nothing begins like
        // UI/Fank.
        Write("LateResources.json", """["UI/Fang", "UI/Fank"]""");
        // The effect lasts 400 ms, which decides three of the parts: one begins at 420 and never
        // shows, one lasts 500 and is cut short, and one gives 0.3 where 300 would be 0.3 s. Level
        // 3 is above the highest quality, 2, and the last two digits of the colour, 00, make it
        // invisible.
        Write("Effect/Bang.effect.json", """
            { "ms": 400, "parts": [
              { "flash": [1, 1], "ms": 0.3 },
              { "flash": [1, 1], "from": 420 },
              { "flash": [1, 1], "ms": 500, "level": 3 },
              { "burst": 0, "life": [0.1, 0.2], "color": "#ffffff00" },
              { "ring": [1, 2], "size": [50, 120] } ] }
            """);
        // Claw below shows this mark as the warning for its blow.
        Write("Effect/Mark.effect.json", """{ "ms": 200, "parts": [{ "mark": [1, 1], "warn": true }] }""");
        // The mark starts at frame 0 and is full after its 200 ms, but the blow falls at frame 20.
        // At 30 frames a second that is 20 * 1000 / 30, about 667 ms. No BattleEffect config is
        // written, so EffectID 1 finds no row.
        Write("Config/SkillAction/Claw.json", """
            { "name": "Claw", "logicTotalFrame": 30, "totalFrame": 30, "elementList": [
              { "type": "Effect", "path": "Mark", "startFrame": 0, "endFrame": 20 },
              { "type": "AttackBox", "attackBoxes": { "20": { "EffectID": 1, "Offset": [1, 0, 0], "Size": [2, 1, 1] } } } ] }
            """);
        // The sound lasts 300 ms. The first layer ends at 0.3, which reads as seconds; the second
        // runs on to 600, past the end. A pitch of 0.4 Hz is below the 20 that can be heard.
        Write("Audio/Bang.sound.json", """
            { "ms": 300, "volume": 80, "layers": [
              { "loud": [[0, 1], [0.3, 0]] },
              { "pitch": 0.4, "loud": [[0, 1], [600, 0]] } ] }
            """);
        // 800 ms at 200 ms a beat are 4 beats. The bar is no note, which leaves 3 notes, and 3
        // does not divide 4.
        Write("Audio/Song.sound.json", """{ "ms": 800, "beat": 200, "layers": [{ "loud": [[0, 1], [300, 0]], "notes": "x . | x" }] }""");
        // The clip lasts 500 ms, so the fade at 900 never ends and the move at 0.4 is over at
        // once. The track has an empty name, hence the gap between two commas in its messages.
        Write("Animation/Gate.clip.json", """
            { "ms": 500, "tracks": { "": { "move": [[0, 1, 1, 1], [0.4, 0, 0, 0]], "fade": [[0, 1], [900, 0]] } } }
            """);
        // Lengths in a .clips.json are seconds, unlike the ms of a .clip.json: 800 s are a little
        // over 13 minutes.
        Write("Animation/slow.clips.json", """{ "idle": { "length": 800 }, "hit": { "length": 1 } }""");
        // The misspelt bind leads to two messages, one for the unknown name and one because
        // Bind_Chest is now missing.
        Write("Models/Monster/Bear.figure.json", """
            { "height": 180, "joints": [{ "name": "pawR" }], "states": "Animation/Unit",
              "binds": { "Bind_Chst": { "joint": "pawR" } } }
            """);
        // The figure is 1 m high, so a joint at 50 and a ball of 20 can only have been written in
        // another unit.
        Write("Models/Monster/Cub.figure.json", """
            { "height": 1, "joints": [{ "name": "pawR", "at": [0, 50, 0] }],
              "shapes": [{ "joint": "pawR", "kind": "ball", "size": [20, 20, 20] }] }
            """);

        var mistakes = ContentPacker.Pack(_folder + "/content", _folder + "/content.zip");

        // These slips must come as warnings and not as errors. The second argument makes a failure
        // show the message concerned.
        Assert.All(mistakes, mistake => Assert.True(mistake.IsWarning, mistake.ToString()));
        // Messages are ordered by path, with capitals before small letters, and then by line.
        // Counting differs by kind: indices in brackets, as in elementList[0] or [1], start at 0,
        // while parts, layers, children, joints and objects start at 1.
        Assert.Equal("""
            Animation/Gate.clip.json:1: tracks, , move: ms belong here: 0.4 is over at once, 400 would be 0.4 s
            Animation/Gate.clip.json:1: tracks, , fade: its end never comes: the clip lasts 500 ms
            Animation/slow.clips.json:1: idle, length: seconds belong here: 800 are 13 minutes
            Animation/slow.clips.json:1: idle: units stand still when it is over: it needs a "loop"
            Audio/Bang.sound.json:1: volume: 1 is the full volume, and 0 silence
            Audio/Bang.sound.json:2: layers 1, loud: ms belong here: 0.3 is over at once, 300 would be 0.3 s
            Audio/Bang.sound.json:3: layers 2, loud: it breaks off: the sound ends after 300 ms
            Audio/Bang.sound.json:3: layers 2, pitch: Hz belong here: below 20 nobody hears it
            Audio/Song.sound.json:1: layers 1, notes: they part from the other layers, and break off: 3 notes do not go evenly into 4 beats
            Config/SkillAction/Claw.json:2: elementList[0].startFrame: the mark of Mark is full after 200 ms, but the blow falls after 667
            Config/SkillAction/Claw.json:3: elementList[1].attackBoxes.20.EffectID: there is no BattleEffectConfig 1
            Config/SkillAction/Claw.json:3: elementList[1].attackBoxes.20.Size: it reaches 1.0 m beyond the mark of Mark
            Effect/Bang.effect.json:2: parts 1, ms: ms belong here: 0.3 is over at once, 300 would be 0.3 s
            Effect/Bang.effect.json:3: parts 2, from: it never shows: the effect lasts 400 ms
            Effect/Bang.effect.json:4: parts 3, ms: it breaks off: the effect ends after 400 ms
            Effect/Bang.effect.json:4: parts 3, level: it never shows: 2 is the highest quality
            Effect/Bang.effect.json:5: parts 4, life: ms belong here: 0.2 is over at once, 200 would be 0.2 s
            Effect/Bang.effect.json:5: parts 4, color: it cannot be seen: the last two digits are 00
            Effect/Bang.effect.json:5: parts 4, burst: with 0 it cannot be seen
            LateResources.json:1: [1]: no file begins like UI/Fank
            Lua/Language/English.lua:4: Den_Head is already set in line 2, and that value is lost
            Lua/Views/DenView.lua:5: there is no text Den_Hed; perhaps Den_Head
            Lua/pandora/Snarl.lua:5: there is no BuffConfig 6; perhaps 5
            Lua/pandora/Snarl.lua:6: PandoraSystem.AddBuffWithUnit also needs buffId
            Lua/pandora/Snarl.lua:9: there is no Effect/Bangg; perhaps Effect/Bang
            Lua/pandora/Snarl.lua:13: math.random differs between machines, and so would the battle: use BattleRandom
            Lua/pandora/Snarl.lua:13: os.time differs between machines, and so would the battle
            Lua/pandora/Snarl.lua:13: ^ can round differently on another machine, and so would the battle: multiply instead
            Models/Monster/Bear.figure.json:1: height: metres belong here, not 180
            Models/Monster/Bear.figure.json:2: binds: effects on its chest appear at its feet: Bind_Chest is missing
            Models/Monster/Bear.figure.json:2: binds, Bind_Chst: there is no AttachPoint Bind_Chst; perhaps Bind_Chest: there are 0 Orign, 1 Bind_LWeapon, 2 Bind_RWeapon, 3 Bind_Back, 4 Bind_Head, 5 Bind_Chest, 6 Bind_LFloatWeapon, 7 Bind_RFloatWeapon
            Models/Monster/Cub.figure.json:1: joints 1, at: metres belong here: 50 are far more than the height of the figure
            Models/Monster/Cub.figure.json:2: shapes 1, size: metres belong here: with 20 it would be far larger than its figure
            Models/Monster/Mole.figure.json:1: height: what floats over a unit stands at its feet without a height
            Scene/Pit.look.json:1: blom: there are only vignette, grey, tint and bloom
            Scene/Pit.look.json:1: blom, amount: 1 is the full strength
            Scene/Pit.scene.json:1: objects 1, add 1, cuts: there is no object Gat here for the cut scene
            UI/Fang.sprit.json:1: nobody reads a file with this ending: those of its folder have .sprite.json, .ui.json
            UI/Fang.sprite.json:1: shapes 1, disc: it lies outside of the picture, which is 9 wide and 9 high
            UI/View/Den.ui.json:1: children 1, alpha: 0 to 1 belongs here, not 50
            UI/View/Den.ui.json:2: players read "Den_Head" as it is written: a key of the language begins with @
            UI/View/Den.ui.json:3: children 1, children 2, at: it lies outside of the picture, which is 720 units high
            UI/View/Den.ui.json:3: children 1, children 2, name: its neighbour has the name Head as well, and only the first is ever found
            UI/View/Pit.ui.json:1: children 1, name: UI/Part has no Titel; perhaps Title
            """, string.Join('\n', mistakes));
    }

    /// <summary>Beside each of these stands one that is right.</summary>
    [Fact]
    public void WhatIsThereInVainIsNamedWhereItStands()
    {
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        // Buffs 1 and 2 share the type 25 but not the subType. Of the type 51, buffs 3 and 4 have
        // no subType and so count as 0, while buff 5 has 2.
        Write("Config/Json/BuffsConfig.json", """
            [ { "id": 1, "buffType": 25, "prob": 1000, "cycleType": 1, "pandoraIds": [1] }, { "id": 2, "buffType": 25, "prob": 1000, "duration": 700, "subType": 2 },
              { "id": 3, "buffType": 51, "prob": 1000, "cycleType": 1, "pandoraIds": [1] }, { "id": 4, "buffType": 51, "prob": 1000, "cycleType": 1, "pandoraIds": [1] },
              { "id": 5, "buffType": 51, "prob": 1000, "cycleType": 1, "pandoraIds": [1], "subType": 2 } ]
            """);
        // These rows decide which buffs exclude each other. Two of the type 25 clash whatever
        // their subType, two of the type 51 only when the subType is the same, and one of each
        // type can work together.
        Write("Config/Json/BuffStatussConfig.json", """
            [ { "id": 25, "statuss": [{ "type": 25, "value": 1, "subValue": 2, "enableValue": 2 }, { "type": 51, "value": 1 }] },
              { "id": 51, "statuss": [{ "type": 25, "value": 1 }, { "type": 51, "value": 3, "subValue": 2 }] } ]
            """);
        // This and the next lines give the buffs, the skill and the monsters what they refer to,
        // so that missing rows add no messages of their own.
        Write("Config/Json/BattlePandorasConfig.json", """[{ "id": 1, "scriptId": 1 }]""");
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Howl" }]""");
        Write("Lua/pandora/Howl.lua", "Howl = { OnInit = function() end }");
        Write("Config/Json/SkillsConfig.json", """[{ "id": 100, "initialId": 100, "preConditions": [1], "skillActon": "Bite" }]""");
        Write("Config/Json/UnitAttrsConfig.json", """[{ "id": 1, "maxHp": 9, "phyAtk": 5 }]""");
        // For monster 7 the second buff clashes with the first. For monster 8 only buff 4, at
        // index 3, is named: it shares type and subType with buff 3, while buff 1 has another type
        // and buff 5 another subType.
        Write("Config/Json/MonstersConfig.json", """
            [ { "id": 7, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "attackSkillID": 100,
                "bornBuffs": [1, 2] },
              { "id": 8, "attrId": 1, "resId": "Wolf", "scale": 1, "aniClipPath": "beast", "attackSkillID": 100,
                "bornBuffs": [1, 3, 5, 4] } ]
            """);
        Write("Config/SkillAction/Bite.json", """
            { "name": "Bite", "logicTotalFrame": 9, "totalFrame": 9, "elementList": [
              { "type": "Animation", "res": "idle", "clipPath": "beast", "startFrame": 0, "endFrame": 8 } ] }
            """);
        // The only joint is snout. The clip below moves it, so that is right, but the portrait of
        // UI/Wolf.sprite.json finds no head.
        Write("Models/Monster/Wolf.figure.json", """{ "joints": [{ "name": "snout" }] }""");
        Write("Animation/beast.clips.json", """{ "idle": { "length": 1, "keys": [{ "at": 0, "snout": [1] }] } }""");
        // The tracks are looked up below the object Opening in Den.scene.json. Moon is there and
        // Sun is there with a model, but Star is not; its neighbour Stars is close enough to be
        // suggested.
        Write("Animation/Opening.clip.json", """
            { "ms": 900, "tracks": { "": { "on": [[0, 1]] }, "Moon": { "on": [[0, 1]] }, "Sun/eyes": { "on": [[0, 1]] },
                "Star": { "on": [[0, 1]] } } }
            """);
        // Opening has a clip and may be a cut scene. The Moon beside it has none, so listing it
        // under cuts has no effect. The other Moon, inside Opening, is the one that the track
        // finds.
        Write("Scene/Den.scene.json", """
            { "objects": [
              { "name": "Cuts", "add": [{ "type": "SceneRoot", "cuts": ["Opening", "Moon"] }], "children": [
                { "name": "Moon" },
                { "name": "Opening", "clip": "Animation/Opening", "children": [{ "name": "Moon" }, { "name": "Sun", "use": "Models/Monster/Wolf" }, { "name": "Stars" }] } ] } ] }
            """);
        // No joint is given for the portrait, yet the message asks for head: that is the joint
        // looked for when none is named.
        Write("UI/Wolf.sprite.json", """{ "size": [9, 9], "portrait": { "model": "Models/Monster/Wolf" } }""");

        // Nothing is filtered, so a message about one of the right neighbours would fail the test
        // just as a missing one would.
        Assert.Equal("""
            Animation/Opening.clip.json:2: tracks, Star: Cuts/Opening of Den.scene.json has no Star; perhaps Stars
            Config/Json/MonstersConfig.json:2: [0].bornBuffs[1]: buffs 1 and 2 do not work at the same time: of the type 25 only one does, whatever its subType; one of the type 51 works beside it
            Config/Json/MonstersConfig.json:4: [1].bornBuffs[3]: buffs 3 and 4 do not work at the same time: both have the type 51 and the subType 0; another subType mends it
            Scene/Den.scene.json:2: objects 1, add 1, cuts: Moon has no clip, and a cut scene is one
            UI/Wolf.sprite.json:1: portrait, joint: there is no joint of Models/Monster/Wolf head
            """, string.Join('\n', ContentPacker.Pack(_folder + "/content", _folder + "/content.zip")));
    }

    /// <summary>
    /// The path is relative to the content folder and uses forward slashes. Missing folders are
    /// created, and a second call with the same path replaces the text.
    /// </summary>
    private void Write(string path, string text)
    {
        string file = $"{_folder}/content/{path}";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
