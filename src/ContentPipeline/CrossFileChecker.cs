/*
 * Checks content whose correctness depends on other files, and appends what it finds to the issue
 * list passed to the constructor. Callers first register table keys and add records, then call
 * Run. Run fills the shared name index before any lookup, because a file can refer to names from
 * files that come later. It then checks data records, assets with UI layouts, behavior trees and
 * the deferred download list, and ends with the scripts. Records that are a FileCheck describe
 * assets and take a separate path from data records.
 */
using System.Collections;
using System.Text;
using System.Xml.Linq;
using Frameward.Game.Battle.Ai.Trees;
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

/// <summary>Runs the checks that require all content files. Reports broken references, and values that have no effect.</summary>
internal sealed class CrossFileChecker(IReadOnlyCollection<string> files, Func<string, string> readFile, List<ContentIssue> errors)
{
    private readonly ContentIndex _content = new();
    private readonly List<(string File, JToken? Source, object Record)> _records = [];

    /// <summary>
    /// Puts the keys of a table into the same index that the checks query, so this has to happen
    /// before Run. Otherwise references to its rows would be reported as broken.
    /// </summary>
    public void RegisterTableKeys(ConfigContainer table, Type rowType, IList rows) => _content.AddRowKeys(rowType, table.DbHeaders, rows);

    /// <summary>Adds a record to be checked by <see cref="Run"/>. <c>source</c> is null for assets.</summary>
    public void Add(string file, JToken? source, object record) => _records.Add((file, source, record));

    public void Run(Script[] scripts)
    {
        // Must stay first, because the later steps treat any name that is not in the index as
        // missing.
        AddNames(scripts);
        var scriptChecker = new ScriptChecker(_content, scripts); // adds the texts and dialogues that other files refer to
        CheckRecords();
        CheckAssets();
        CheckBehaviorTrees();
        CheckDeferredDownloadList();
        errors.AddRange(scriptChecker.Check([.. GetRecords<BattlePandoraScriptConfig>().Select(script => script.scriptName)]));
    }

    /// <summary>Registers all names that content can refer to, such as assets, joints and skill ids.</summary>
    private void AddNames(Script[] scripts)
    {
        foreach (string file in files)
            _content.AddFile(file);
        // Script data is stored as bytes and is decoded as UTF-8 before it enters the index.
        foreach (var script in scripts)
            _content.AddScript(Encoding.UTF8.GetString(script.Data));
        foreach (var (file, _, record) in _records)
            if (record is FileCheck check)
                RegisterAssetParts(Assets.RemoveExtension(file), check);
        _content.AddNames(ContentIndex.JointCategory, ["eyes"]); // exists in every model that blinks
        _content.AddNames(ContentIndex.BaseSkillIdCategory, GetRecords<SkillConfig>().Select(skill => $"{skill.initialId}"));
        // Only the int[] fields are registered, by field name and not by value. Content that names
        // a field of another type is therefore not matched by this entry.
        _content.AddNames(nameof(BattleGlobalConfig),
            typeof(BattleGlobalConfig).GetFields().Where(field => field.FieldType == typeof(int[])).Select(field => field.Name));
    }

    /// <summary>Registers the parts of an asset that content can refer to: animation clips, sprites or joints.</summary>
    private void RegisterAssetParts(string path, FileCheck check)
    {
        // The asset type may be null only if there are no names, because the loop body is the only
        // place that needs it.
        foreach (string part in check.AssetNames)
            _content.AddAsset($"{path}/{part}", check.AssetType!);
        // A clip set is named by its path below the animation folder, so a file wolf.clip.json
        // directly in that folder registers the set "wolf". Clips outside the folder do not form a
        // set.
        if (check.AssetType == typeof(AnimationClip) && path.StartsWith(ResourceDefine.ANI + "/"))
            _content.AddNames(ContentIndex.ClipSetCategory, [path[(ResourceDefine.ANI.Length + 1)..]]);
        // Joints are registered per model, for references to one specific model, and below in a
        // shared category, for references that do not say which model they mean.
        if (check.JointNames.Count > 0)
            _content.AddNames(ContentIndex.GetJointCategoryForModel(path), check.JointNames);
        // Clips can use a shared name such as "leg" to animate both "legL" and "legR".
        _content.AddNames(ContentIndex.JointCategory, check.JointNames.Concat(check.JointNames.Where(joint => joint.EndsWith('R'))
            .Select(joint => joint[..^1])));
    }

    /// <summary>
    /// Runs the attribute rules on each data record, and then the checker for its type. Types
    /// without a case of their own go to the row checker.
    /// </summary>
    private void CheckRecords()
    {
        object[] records = [.. GetRecords<object>()];
        // The key is the scene path without folder and extension, such as "north/gate" for
        // north/gate.json inside the scene folder. Duplicate keys would throw.
        var scenes = _records.Where(one => one.Record is LevelSceneDatabase)
            .ToDictionary(one => one.File[(ResourceDefine.CONFIG_SCENE.Length + 1)..^".json".Length], one => (LevelSceneDatabase)one.Record);
        var fields = new FieldChecker(_content, GetRecords<BattleGlobalConfig>().FirstOrDefault());
        var rows = new RowChecker(records);
        var timelines = new TimelineChecker(_content, records);
        var levels = new LevelSceneChecker(_content, scenes, records);
        var rooms = new RoomChecker(scenes, records);
        var setups = new LevelAndBattleSetupChecker(records);
        var heroes = new HeroFileChecker(rows, records);
        // Assets are skipped here because they have no source, and the code below uses the source
        // without a null check.
        foreach (var (file, source, record) in _records.Where(one => one.Record is not FileCheck))
        {
            // The callback lets the field rules tell a value that is written as 0 from one that is
            // absent, which look the same in the deserialized record.
            var warnings = fields.Check(record, path => JsonSourceChecker.HasValue(source!, path));
            warnings.AddRange(record switch
            {
                SkillActionDataBase timeline => timelines.Check(timeline),
                LevelSceneDatabase scene => levels.Check(scene).Concat(rooms.Check(scene)),
                LevelRoomsDatabase level => rooms.Check(level),
                LevelConfig level => LevelAndBattleSetupChecker.Check(level),
                BattleSetup setup => SetupReferenceChecker.CheckBattleSetup(source!, _content).Concat(setups.Check(setup)),
                BattlePlayerInfo hero => SetupReferenceChecker.CheckHero(source!, _content).Concat(heroes.Check(hero)),
                _ => rows.Check(record),
            });
            if (warnings.Count > 0)
                CreateWarningReporter(file).Report(source!, warnings);
        }
    }

    private void CheckAssets()
    {
        // Assets are added without a source, so their file is read and parsed again to locate the
        // warnings, but only if there are any. The parser gets a temporary issue list, so anything
        // it adds there does not reach the result.
        var assets = new AssetChecker(_content);
        foreach (var (file, _, record) in _records)
            if (record is FileCheck check && assets.GetWarnings(check).ToList() is { Count: > 0 } warnings
                && new JsonSourceChecker(file, []).Parse(readFile(file)) is { } source)
                foreach (var (place, text) in warnings)
                    CreateWarningReporter(file).Report(source, place, text);
        // Layouts are taken from the file list and not from the records, so each one is parsed
        // here. One that cannot be parsed is skipped.
        foreach (string file in files.Where(file => file.EndsWith(".ui.json")))
            if (new JsonSourceChecker(file, []).Parse(readFile(file)) is { } layout)
                CreateWarningReporter(file).Report(layout, FindMissingLocalizationKeys(layout));
    }

    /// <summary>Returns a warning for each missing localization key in a layout. Strings that start with "@" are localization keys.</summary>
    private IEnumerable<(string Path, string Text)> FindMissingLocalizationKeys(JToken layout) =>
        from text in layout.SelectTokens("$..text").OfType<JValue>()
        let key = text.Value as string
        where key?.StartsWith('@') == true
        let missing = _content.FindReferenceError(key[1..], typeof(LanguageConfig))
        where missing != null
        select (text.Path, missing);

    /// <summary>
    /// Works in two passes: the fields set by all trees are registered before the first tree is
    /// checked, because one tree can read a field that another one sets. Merging the loops would
    /// make the result depend on file order.
    /// </summary>
    private void CheckBehaviorTrees()
    {
        // Line information has to be requested when parsing, otherwise the warnings could not
        // point to a line. Malformed XML throws here and ends the run.
        var trees = files.Where(file => file.StartsWith(BehaviorTree.Folder + "/") && file.EndsWith(".xml"))
            .Select(file => (File: file, Tree: XElement.Parse(readFile(file), LoadOptions.SetLineInfo))).ToList();
        var checker = new BehaviorTreeChecker(_content, GetAiFieldNamesSetOutsideBehaviorTrees());
        trees.ForEach(one => checker.RegisterCustomFieldsSetByTree(one.Tree));
        foreach (var (file, tree) in trees)
            errors.AddRange(checker.Check(file, tree).Select(warning => new ContentIssue(file, warning.Line, "", warning.Text, IsWarning: true)));
    }

    /// <summary>
    /// Collects the fields that the editor, level actions and the hit protections of units set, so
    /// that trees which read them are not reported.
    /// </summary>
    private IEnumerable<string> GetAiFieldNamesSetOutsideBehaviorTrees() =>
    [
        BehaviorTree.EditorSkillIdFieldName,
        .. GetRecords<LevelSceneDatabase>().SelectMany(scene => PhaseList.GetStringParameters(scene, LevelSceneActionType.SetAiCustomField)),
        .. GetRecords<MonsterConfig>().SelectMany(unit => GetHitProtectionAiKeys(unit.lyingProtect, unit.upProtect, unit.hardProtect, unit.standProtect)),
        .. GetRecords<JobConfig>().SelectMany(unit => GetHitProtectionAiKeys(unit.lyingProtect, unit.upProtect, unit.hardProtect, unit.standProtect)),
    ];

    /// <summary>
    /// Protections and their keys are optional, and OfType removes the null entries.
    /// </summary>
    private static IEnumerable<string> GetHitProtectionAiKeys(LyingProtect? lying, UpProtect? up, HardProtect? hard, StandProtect? stand) =>
        new[] { lying?.aiKey, up?.aiKey, hard?.aiKey, stand?.aiKey }.OfType<string>();

    /// <summary>
    /// Each entry is a path prefix and is valid if at least one file starts with it. An entry
    /// without a match is reported by its position, for example "[2]" for the third. Nothing is
    /// checked if the list is absent or is not an array.
    /// </summary>
    private void CheckDeferredDownloadList()
    {
        if (files.Contains(ContentPacker.DeferredDownloadListFile)
            && new JsonSourceChecker(ContentPacker.DeferredDownloadListFile,
                []).Parse(readFile(ContentPacker.DeferredDownloadListFile)) is JArray deferredResources)
            CreateWarningReporter(ContentPacker.DeferredDownloadListFile)
                .Report(deferredResources, deferredResources.Index().Where(one => !files.Any(file => file.StartsWith($"{one.Item}")))
                .Select(one => ($"[{one.Index}]", $"no file path starts with {one.Item}")));
    }

    private IEnumerable<T> GetRecords<T>() => _records.Select(one => one.Record).OfType<T>();

    /// <summary>
    /// Each reporter is bound to one file, but all of them append to the same issue list.
    /// </summary>
    private JsonSourceChecker CreateWarningReporter(string file) => new(file, errors) { ReportAsWarnings = true };
}
