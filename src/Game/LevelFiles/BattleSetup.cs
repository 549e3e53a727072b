using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using Netprotocol;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.LevelFiles;

/// <summary>Reads the files from which the local server creates a battle.</summary>
/// <remarks>Does not use the loaded tables, because a client in the same process can unload them at any time.</remarks>
public sealed class BattleSetup
{
    public const string Folder = "Config/Server/";
    public const string HeroFolder = HeroFiles.Folder + "/";

    private readonly Func<string, string?> _readFile;

    /// <summary>The names that the setup gives to the players, or null for seats without a name.</summary>
    private readonly List<string?> _namesBySeat = [];

    private BattleSetup(Func<string, string?> readFile) => _readFile = readFile;

    public BattleLevelInfo LevelInfo { get; private set; } = new();

    /// <summary>The heroes and their teams. The index is the seat number.</summary>
    public List<BattlePlayerInfo> HeroesBySeat { get; } = [];

    /// <summary>The drops of monsters and destructibles, keyed by the id of the unit that drops them.</summary>
    public Dictionary<int, List<DropEntityInfo>> Drops { get; } = [];

    public List<DropEntityInfo> Rewards { get; private set; } = [];

    /// <summary>The possible contents of the greed chest in endless levels, one entry for each range of greed values.</summary>
    public List<WantMoreBattleDropInfo> GreedRewards { get; } = [];

    /// <summary>Whether a verification server replays each victory to check the result.</summary>
    public bool RequiresVerification { get; private set; }

    public List<(LevelRoomDatabase Room, LevelSceneDatabase Scene)> Rooms { get; } = [];

    public List<MonsterGroupConfig> MonsterGroups { get; private set; } = [];

    /// <summary>The errors in the setup, each with its path in the file. A battle can be created only if there are none.</summary>
    public List<(string Path, string Text)> Errors { get; } = [];

    public int HumanPlayerCount => HeroesBySeat.Count(hero => hero.BattleRobotInfo == null);

    /// <param name="readFile">Returns the text of a content file, or null if it does not exist. The path has no file extension.</param>
    /// <param name="firstHero">Replaces the hero in the first seat that is not for a bot, if not null.</param>
    public static BattleSetup Read(string name, Func<string, string?> readFile, string? firstHero = null)
    {
        var setup = new BattleSetup(readFile);
        setup.ReadAndCollectErrors("", () => setup.ReadSetupFields(JObject.Parse(setup.ReadText(Folder, name))));
        if (setup.Errors.Count == 0 && setup.HumanPlayerCount == 0)
            setup.Errors.Add(("seats", "at least one seat must be for a player"));
        if (setup.Errors.Count == 0 && firstHero != null)
        {
            int seat = setup.HeroesBySeat.FindIndex(hero => hero.BattleRobotInfo == null);
            setup.ReadAndCollectErrors($"seats[{seat}].hero", () => setup.HeroesBySeat[seat] = setup.ReadHeroForSeat(firstHero, seat));
        }
        if (setup.Errors.Count == 0)
            setup.ReadAndCollectErrors("levelInfo.roomConfig", setup.ReadRoomsAndMonsterGroups);
        return setup;
    }

    /// <summary>Reads only the level id of a setup. Returns 0 if this fails.</summary>
    public static int ReadLevelId(string name, Func<string, string?> readFile)
    {
        var (setup, level) = (new BattleSetup(readFile), 0);
        setup.ReadAndCollectErrors("", () =>
            level = (int)RequireValue<long>(RequireToken<JObject>(JObject.Parse(setup.ReadText(Folder, name))["levelInfo"], "a level")["levelId"], "a number"));
        return level;
    }

    /// <summary>
    /// Reads a hero file and gives the hero the team and the name of the given seat. Returns null if the file is missing or invalid, or if the hero is a bot.
    /// </summary>
    public BattlePlayerInfo? TryReadHeroForSeat(string hero, int seat)
    {
        try
        {
            return ReadHeroForSeat(hero, seat) is { BattleRobotInfo: null } chosen ? chosen : null;
        }
        catch (Exception e) when (e is InvalidDataException or JsonException)
        {
            return null;
        }
    }

    private static List<DropEntityInfo> ReadItems(JToken list) =>
        [.. RequireToken<JArray>(list, "a list").Select(item => RecordFile.ReadMessage<DropEntityInfo>(item.ToString()))];

    private static T RequireToken<T>(JToken? value, string expected) where T : JToken =>
        value as T ?? throw new InvalidDataException(expected + " is expected here");

    private static T RequireValue<T>(JToken? value, string expected) =>
        value is JValue { Value: T content } ? content : throw new InvalidDataException(expected + " is expected here");

    private void ReadSetupFields(JObject file)
    {
        foreach (var field in file.Properties())
            ReadAndCollectErrors(field.Name, () => ReadSetupField(field.Name, field.Value));
    }

    private void ReadSetupField(string name, JToken value)
    {
        switch (name)
        {
            case "levelInfo":
                LevelInfo = RecordFile.ReadMessage<BattleLevelInfo>(value.ToString());
                break;
            case "seats":
                foreach (var seat in RequireToken<JArray>(value, "a list"))
                    ReadAndCollectErrors(seat.Path, () => ReadSeat(RequireToken<JObject>(seat, "an object")));
                break;
            case "drops":
                foreach (var entry in RequireToken<JObject>(value, "an object").Properties())
                    ReadAndCollectErrors(entry.Path, () => Drops[ParseId(entry.Name)] = ReadItems(entry.Value));
                break;
            case "rewards":
                Rewards = ReadItems(value);
                break;
            case "greedRewards":
                foreach (var entry in RequireToken<JObject>(value, "an object").Properties())
                    ReadAndCollectErrors(entry.Path,
                        () => GreedRewards.Add(new WantMoreBattleDropInfo { Id = ParseId(entry.Name), Drops = { ReadItems(entry.Value) } }));
                break;
            case "verify":
                RequiresVerification = RequireValue<bool>(value, "true or false");
                break;
            default:
                throw new InvalidDataException("battle setups have no such field");
        }
    }

    private static int ParseId(string name) => int.TryParse(name, out int id) ? id : throw new InvalidDataException("the key must be an integer");

    private void ReadSeat(JObject seat)
    {
        if (seat.Properties().FirstOrDefault(field => field.Name is not ("hero" or "camp" or "name" or "robot")) is { } unknown)
            throw new InvalidDataException($"a seat has no field \"{unknown.Name}\"");
        var hero = ReadHero(RequireValue<string>(seat["hero"], "the name of a hero"), (int)RequireValue<long>(seat["camp"] ?? 0L, "an integer"));
        string? name = seat["name"] is { } value ? RequireValue<string>(value, "a string") : null;
        if (name != null)
            hero.RoleBaseInfo.Name = name;
        if (seat["robot"] is { } attrId)
            hero.BattleRobotInfo = new BattleRobotInfo { AttrId = (int)RequireValue<long>(attrId, "an integer") };
        HeroesBySeat.Add(hero);
        _namesBySeat.Add(name);
    }

    private BattlePlayerInfo ReadHero(string name, int camp)
    {
        var hero = HeroFiles.Parse(ReadText(HeroFolder, name));
        if (hero.RoleBaseInfo == null)
            throw new InvalidDataException($"the hero {name} has no roleBaseInfo");
        hero.Camp = camp;
        return hero;
    }

    private BattlePlayerInfo ReadHeroForSeat(string name, int seat)
    {
        var hero = ReadHero(name, HeroesBySeat[seat].Camp);
        if (_namesBySeat[seat] is { } seatName)
            hero.RoleBaseInfo.Name = seatName;
        return hero;
    }

    private void ReadRoomsAndMonsterGroups()
    {
        foreach (var room in RecordFile.Read<LevelRoomsDatabase>(ReadText(ResourceDefine.CONFIG_ROOM + "/", LevelInfo.RoomConfig)).Rooms)
            Rooms.Add((room, LevelSceneDatabase.Read(room.SceneJson ?? "", ReadText(ResourceDefine.CONFIG_SCENE + "/", room.SceneJson ?? ""))));
        MonsterGroups = ConfigContainer.Deserialize<MonsterGroupConfig>(_readFile($"{ResourceDefine.CONFIG_JSON}/{nameof(MonsterGroupsConfig)}") ?? "[]");

        var start = Rooms.Find(one => one.Room.GlobalId == LevelInfo.StartRoomId).Scene;
        if (start == null)
            Errors.Add(("levelInfo.startRoomId", $"{LevelInfo.RoomConfig} has no room {LevelInfo.StartRoomId}"));
        else if (start.BirthPosition.Count < HeroesBySeat.Count)
            Errors.Add(("seats", $"the start room has only {start.BirthPosition.Count} spawn positions, but the setup has {HeroesBySeat.Count} seats"));
    }

    private string ReadText(string folder, string name)
    {
        // Do not allow paths, because the name may come from the network.
        if (!name.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is '_' or '-'))
            throw new InvalidDataException($"the name \"{name}\" is invalid: only the letters A to Z, digits, \"_\" and \"-\" are allowed");
        return (name != "" ? _readFile(folder + name) : null) ?? throw new InvalidDataException($"there is no file \"{name}\" in {folder}");
    }

    private void ReadAndCollectErrors(string path, Action read)
    {
        try
        {
            read();
        }
        catch (Exception e) when (e is InvalidDataException or JsonException)
        {
            Errors.Add((path, e.Message));
        }
    }
}
