/*
 * Compares records, assets, layouts and trees with an index of the names that content can refer
 * to, and adds what does not fit to the list of mistakes given to the constructor. AddTable and
 * Add come first and only collect; Run then completes the index, builds the checkers on top of it
 * and goes through the records. A record that is a FileCheck stands for an asset and goes to
 * CheckAsset, while the others go to the field checks and to those for their type. Endings of
 * files, layouts, trees and scripts follow after that loop.
 */
using System.Collections;
using System.Reflection;
using Frameward.Game.Battle.Ai.Trees;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;
using Netprotocol;
using Newtonsoft.Json.Linq;

namespace Frameward.ContentPipeline;

/// <summary>Looks through all that was read for what the running game would pass over: names that lead nowhere, and whatever has no effect.</summary>
internal sealed class ContentReview(IReadOnlyCollection<string> files, Func<string, string> read, List<SourceMistake> mistakes)
{
    private readonly ContentIndex _content = new();
    private readonly LayoutIndex _layouts = new();
    private string[] _repeated = []; // clips that units play for as long as they like
    /// <summary>
    /// Keeps the order of the calls to Add. Source may be null only where the record is a
    /// FileCheck, because Run passes the source of any other record on without testing it.
    /// </summary>
    private readonly List<(string File, JToken? Source, object Record)> _records = [];

    public void AddTable(ConfigContainer table, Type rowType, IList rows) => _content.AddRows(rowType, table.DbHeaders, rows);

    /// <summary>A row, the record of a file, or what the check of another file has found. Without its source that is read when something is wrong.</summary>
    public void Add(string file, JToken? source, object record) => _records.Add((file, source, record));

    /// <summary>
    /// Expects that the tables and records have been added, for a name that comes later would count
    /// as missing. Names go into the index before the loop that checks the records, so a file can
    /// refer to something in one that stands after it.
    /// </summary>
    public void Run(Script[] code)
    {
        foreach (string file in files)
            _content.AddFile(file);
        _content.Add(ContentIndex.Joint, ["eyes"]); // of every figure that blinks
        _content.Add(nameof(BattleGlobalConfig), typeof(BattleGlobalConfig).GetFields().Where(field => field.FieldType == typeof(int[])).Select(field => field.Name));
        // This first pass over the records only takes names out of the assets. It also fills
        // _layouts, which hands its content on to the index right after the loop, so the two steps
        // cannot change places.
        foreach (var (file, _, record) in _records)
            if (record is FileCheck check)
                AddParts(file, check);
        _layouts.AddTo(_content);
        // Holds the values of the marked fields, not their names, since CheckAsset compares them
        // with names of clips. Without the global constants it stays empty and no clip is asked
        // for a loop.
        if (Records<BattleGlobalConfig>().FirstOrDefault() is { } constants)
            _repeated =
            [
                .. typeof(BattleGlobalConfig).GetFields().Where(field => field.GetCustomAttribute<CommonClipAttribute>()?.IsRepeated == true)
                    .Select(field => field.GetValue(constants)).OfType<string>(),
            ];
        var scripts = new ScriptChecker(_content, code);
        var trees = new TreeChecker(_content, files, read);
        _content.Add(ContentIndex.EventSender, Records<LevelSceneDatabase>().SelectMany(LevelChecker.EventsOf));

        _content.Add(ContentIndex.InitialSkill, Records<SkillConfig>().Select(skill => $"{skill.initialId}"));
        var stage = new StageChecker(_content, _records.Where(one => one.Record is FileCheck).Select(one => (one.File, (FileCheck)one.Record)));
        var fields = new FieldChecker(_content, Records<BattleGlobalConfig>().FirstOrDefault(), Records<AttributeListingConfig>());
        object[] records = [.. Records<object>()];
        // The keys are paths below the scene folder without their ending: north/gate.json in that
        // folder becomes north/gate. Two records of the same file would make ToDictionary throw.
        var scenes = _records.Where(one => one.Record is LevelSceneDatabase)
            .ToDictionary(one => one.File[(ResourceDefine.CONFIG_SCENE.Length + 1)..^".json".Length], one => (LevelSceneDatabase)one.Record);
        var (levels, rooms) = (new LevelChecker(_content, scripts, scenes, records), new RoomChecker(scenes, records));
        var (modes, heroes) = (new ModeChecker(_content, scripts, scenes, records), new HeroChecker(scripts, records));
        var sequences = new SequenceChecker();
        var timelines = new TimelineChecker(_content, [.. Records<SkillActionDataBase>()], Records<SummonConfig>());
        // Keyed by path without ending, which is how the lookup below builds its key from the name
        // of an effect. An effect without a warning is not in here and gives null.
        var marks = _records.Where(one => one.Record is FileCheck { Warning: not null }).ToDictionary(one => PathOf(one.File), one => ((FileCheck)one.Record).Warning!);
        var warnings = new WarningChecker(effect => marks.GetValueOrDefault($"{ResourceDefine.EFFECT}/{effect}"));
        var rows = new RowChecker(records, scripts, trees);
        foreach (var (file, source, record) in _records)
        {
            // An asset can come without a source, so it has to leave the loop here, before Says
            // and the checks that rely on one.
            if (record is FileCheck check)
            {
                CheckAsset(file, check, scripts, stage);
                continue;
            }
            bool Says(string path) => SourceChecker.Says(source!, path); // a 0 that is written is meant
            // Field and sequence checks apply to whatever the record is; the switch then adds
            // those of the first type that matches, and its last case sends the rest to the row
            // checks. A BattleSetup that already carries faults gets nothing more from the switch.
            var faults = fields.Check(record, Says);
            faults.AddRange(sequences.Check(record));
            faults.AddRange(record switch
            {
                SkillActionDataBase timeline => [.. timelines.Check(timeline, Path.GetFileNameWithoutExtension(file)), .. warnings.Check(timeline)],
                LevelSceneDatabase scene => [.. levels.Check(scene), .. rooms.Check(scene), .. modes.Check(scene)],
                SceneRegionConfig region => levels.Check(region),
                LevelRoomsDatabase level => rooms.Check(level),
                LevelConfig level => [.. rows.Check(level, Says), .. modes.Check(level)],
                GreedCountConfigConfig depth => modes.Check(depth),
                BattleSetup setup => setup.Faults.Count > 0 ? [] : [.. ServerChecker.CheckSetup(source!, _content), .. modes.Check(setup)],
                BattlePlayerInfo hero => [.. ServerChecker.CheckHero(source!, _content), .. rows.Check(record, Says), .. heroes.Check(hero)],
                _ => rows.Check(record, Says),
            });
            if (faults.Count > 0)
                new SourceChecker(file, mistakes) { Warns = true }.Add(source!, faults);
        }
        CheckFiles();
        foreach (string file in files.Where(file => file.EndsWith(".ui.json")))
        {
            // The layout is searched as plain text, so the marker has to match to the letter, with
            // its one space after the colon. The second search also meets the texts with @, but @
            // ends a name, so it gets an empty one there and passes over it.
            string layout = read(file);
            foreach (var (line, key) in NamesIn(layout, "\"text\": \"@"))
                if (_content.Miss(key, typeof(LanguageConfig)) is { } missing)
                    mistakes.Add(new SourceMistake(file, line, "", missing, IsWarning: true));
            // Here a name that is found is the mistake: "shop_title" is reported if the language
            // has such a key. A name without an underscore is taken for ordinary words.
            foreach (var (line, name) in NamesIn(layout, "\"text\": \""))
                if (name.Contains('_') && _content.Miss(name, typeof(LanguageConfig)) == null)
                    mistakes.Add(new SourceMistake(file, line, "", $"players read \"{name}\" as it is written: a key of the language begins with @", IsWarning: true));
        }
        mistakes.AddRange(trees.Check(scripts, FieldsOfTrees(), MindsOfUnits()));
        mistakes.AddRange(scripts.Check([.. Records<BattlePandoraScriptConfig>().Select(script => script.scriptName)]));
    }

    /// <summary>Looks for files whose ending is wrong, and for beginnings of files that are not there.</summary>
    private void CheckFiles()
    {
        // Only files with a FileCheck show which endings a folder can have. A folder without any
        // of them is not looked at.
        var known = _records.Where(one => one.Record is FileCheck).Select(one => one.File).ToHashSet();
        var endings = known.ToLookup(FolderOf, file => file[PathOf(file).Length..]);
        // The last condition passes over files that become anything but a text asset. It also
        // holds for a file from which nothing is made, because All is true for an empty sequence.
        foreach (string file in files)
            if (endings.Contains(FolderOf(file)) && !file.EndsWith(".md") && !file.EndsWith(".txt") && !known.Contains(file) && Assets.MadeFrom(file).All(made => made.Kind == typeof(TextAsset)))
                mistakes.Add(new SourceMistake(file, 1, "",
                    $"nobody reads a file with this ending: those of its folder have {string.Join(", ", endings[FolderOf(file)].Distinct().Order())}", IsWarning: true));
        // Entries are beginnings of paths, so one file that starts like the entry is enough. The
        // list is parsed with a throwaway list of mistakes, and only the warnings about its
        // entries go to the real one.
        if (files.Contains(ContentPacker.LateList) && new SourceChecker(ContentPacker.LateList, []).Parse(read(ContentPacker.LateList)) is JArray { Count: > 0 } late)
            new SourceChecker(ContentPacker.LateList, mistakes) { Warns = true }.Add(late,
                late.Index().Where(one => !files.Any(file => file.StartsWith($"{one.Item}"))).Select(one => ($"[{one.Index}]", $"no file begins like {one.Item}")));

        // The folder is what stands before the first slash: a/b/c.json belongs to a. Without a
        // slash IndexOf gives -1, which Max turns into 0, so the folder is empty.
        static string FolderOf(string file) => file[..Math.Max(file.IndexOf('/'), 0)];
    }

    /// <summary>Those that levels set, the protections of units, and the editor.</summary>
    private IEnumerable<string> FieldsOfTrees() =>
    [
        BehaviorTree.EditorSkill,
        .. Records<LevelSceneDatabase>().SelectMany(PhaseList.ActionsOf).Where(action => action.actionType == LevelSceneActionType.SetAiCustomField).SelectMany(action => action.stringParams ?? []),
        .. Records<MonsterConfig>().SelectMany(unit => KeysOf(unit.lyingProtect, unit.upProtect, unit.hardProtect, unit.standProtect)),
        .. Records<JobConfig>().SelectMany(unit => KeysOf(unit.lyingProtect, unit.upProtect, unit.hardProtect, unit.standProtect)),
    ];

    /// <summary>Scripts lead an invisible monster.</summary>
    private IEnumerable<string?> MindsOfUnits() =>
        Records<MonsterConfig>().Where(monster => monster.type != (int)MONSTER_TYPE.Invisible).Select(monster => monster.aiMod)
            .Concat(Records<JobConfig>().Select(BattleHero.TreeNameOf));

    /// <summary>
    /// A unit may lack any of the four protections, or the key in one; OfType drops those nulls.
    /// </summary>
    private static IEnumerable<string> KeysOf(LyingProtect? lying, UpProtect? up, HardProtect? hard, StandProtect? stand) =>
        new[] { lying?.aiKey, up?.aiKey, hard?.aiKey, stand?.aiKey }.OfType<string>();

    /// <summary>
    /// Filters by type and keeps the order of _records, so FirstOrDefault gives the record that was
    /// added first. With object as the type it returns the assets too.
    /// </summary>
    private IEnumerable<T> Records<T>() => _records.Select(one => one.Record).OfType<T>();

    /// <summary>Files that hold many assets, sheets, whose pictures go by short names, and the joints of figures.</summary>
    private void AddParts(string file, FileCheck check)
    {
        // A part is found by the path of its file, a slash and its own name: part run of
        // units/wolf.clip.json becomes units/wolf/run.
        string path = PathOf(file);
        foreach (string part in check.Parts)
            _content.AddAsset($"{path}/{part}", check.PartKind!);
        if (check.Objects.Count > 0)
            _layouts.Add(path, check.Objects);
        // The family is the path below the animation folder, and it is added once for the file,
        // not for each clip in it.
        if (check.PartKind == typeof(Clip) && path.StartsWith(ResourceDefine.ANI + "/"))
            _content.Add(ContentIndex.ClipFamily, [path[(ResourceDefine.ANI.Length + 1)..]]);
        // Joints go into the index twice: here under their own figure, and below under the
        // category common to all figures, which CheckAsset asks about moved joints. There legR is
        // also entered as leg.
        if (check.Joints.Count > 0)
            _content.Add(ContentIndex.JointOf(path), check.Joints);
        // Clips can name both of a pair at once.
        _content.Add(ContentIndex.Joint, check.Joints.Concat(check.Joints.Where(joint => joint.EndsWith('R')).Select(joint => joint[..^1])));
    }

    /// <summary>
    /// Finds each place where the marker stands and returns what follows it, up to the first
    /// character that is not an ASCII letter, a digit, an underscore or a slash. The name can be
    /// empty, so callers have to expect that.
    /// </summary>
    private static IEnumerable<(int Line, string Name)> NamesIn(string text, string before)
    {
        int line = 1, counted = 0;
        for (int at = text.IndexOf(before, StringComparison.Ordinal); at >= 0; at = text.IndexOf(before, at, StringComparison.Ordinal))
        {
            // Only the line breaks since the previous find are counted, so the text is gone
            // through once and not again from its start for each name.
            line += text.AsSpan(counted..at).Count('\n');
            counted = at;
            // Moving past the marker also makes the next search start further on, even when the
            // name is empty; otherwise the same place would be found forever.
            int start = at += before.Length;
            while (at < text.Length && (char.IsAsciiLetterOrDigit(text[at]) || text[at] is '_' or '/'))
                at++;
            yield return (line, text[start..at]);
        }
    }

    /// <summary>
    /// Cuts at the first dot after the last slash, so dots in folders do no harm:
    /// v1.2/wolf.clip.json becomes v1.2/wolf. The name of the file must contain a dot, or the range
    /// is invalid and throws.
    /// </summary>
    public static string PathOf(string file) => file[..file.IndexOf('.', file.LastIndexOf('/') + 1)];

    private void CheckAsset(string file, FileCheck check, ScriptChecker scripts, StageChecker stage)
    {
        // Miss gives null for a target that exists, so only broken links join the doubts the asset
        // already had. Each fault is a place in the file and a text.
        var faults = check.Doubts.Concat(
            from link in check.Links
            let text = _content.Miss(link.Path, link.Kind)
            where text != null
            select (link.Place, text)).ToList();
        // Only clips that end and that units also repeat are at fault; a clip in just one of the
        // two lists is fine.
        faults.AddRange(check.Finite.Intersect(_repeated).Select(clip => (clip, "units stand still when it is over: it needs a \"loop\"")));
        // Concerns only assets that link to a StateSet and have binds at all. One with an empty
        // list of binds is not reported.
        if (check.Binds.Count > 0 && check.Links.Any(link => link.Kind == typeof(StateSet)) && !check.Binds.Contains(nameof(AttachPoint.Bind_Chest)))
            faults.Add(("binds", $"effects on its chest appear at its feet: {nameof(AttachPoint.Bind_Chest)} is missing"));
        faults.AddRange(_layouts.Misnamed(check.Objects));
        faults.AddRange(stage.Check(PathOf(file), check, scripts));
        // A script may give any other place a meaning.
        faults.AddRange(check.Binds.Where(bind => !Enum.IsDefined(typeof(AttachPoint), bind) && !scripts.Says(bind) && Hints.Nearest(bind, Enum.GetNames<AttachPoint>()) != "")
            .Select(bind => ($"binds, {bind}", _content.Miss(bind, typeof(AttachPoint))!)));
        // Kept apart from the other faults because their place is not known yet: it has to be
        // looked up in the source, which is parsed only below.
        var moved = check.Moved.Where(one => _content.Miss(one.Joint, ContentIndex.Joint) != null).ToList();
        // An asset without faults is neither read nor parsed a second time. If its source cannot
        // be parsed, the warnings are dropped, since there is no place to attach them to.
        if (faults.Count + moved.Count == 0 || new SourceChecker(file, []).Parse(read(file)) is not { } source)
            return;
        var checker = new SourceChecker(file, mistakes) { Warns = true };
        foreach (var (place, text) in faults)
            checker.Add(source, place, text);
        // Points to the first key of the clip that moves the joint, or to the clip as a whole if
        // no key names it.
        foreach (var (clip, joint) in moved)
            checker.Add(source, [((source[clip]?["keys"]?.FirstOrDefault(key => key[joint] != null)?[joint] ?? source[clip])!.Path, _content.Miss(joint, ContentIndex.Joint)!)]);
    }
}
