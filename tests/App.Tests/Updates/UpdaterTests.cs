using System.Diagnostics;
using System.IO.Compression;
using System.Reflection;
using Frameward.Game.Tests.Shell;
using static Frameward.Game.Update.ResourcesUpdater;

namespace Frameward.App.Tests.Updates;

/// <summary>The updater against a web server, with a few small files.</summary>
public sealed class UpdaterTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("update").FullName;
    private readonly FileServer _server = new();
    private readonly List<object> _heard = [];

    public UpdaterTests()
    {
        Install("1.0", ("a.w", "old a"), ("b/b.w", "old b"), ("same.w", "same"));
        Publish("1.1", ("a.w", "new a"), ("b/b.w", "new b"), ("same.w", "same"));
        Boot();
    }

    private string Root => _folder + "/home/abfiles";
    private string? LocalVersion => ParseVersionFromXML($"{Root}/{RVL}");

    public void Dispose()
    {
        AssetBundleManager.Instance.Dispose();
        ProcessState.Reset();
        _server.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void OnlyWhatDiffersIsFetchedAndTheNextCheckAsksNobody()
    {
        Preferences.Set("SilentState", 3);
        Update();
        Assert.Equal([ResState.NeedUpdate, ResState.None], _heard);
        Assert.Equal([RVL, "a.w", "b/b.w"], _server.Requests.Order(StringComparer.Ordinal));
        Assert.Equal(("1.1", "new b", false), (LocalVersion, File.ReadAllText(Root + "/b/b.w"), IsUnfinished));
        Update("1.1");
        Assert.Equal(3, _server.Requests.Count);

        Publish("1.2", ("a.w", "new a"));
        Update("1.2");
        Assert.False(File.Exists(Root + "/b/b.w"));

        Install("1.3", ("a.w", "packaged a"));
        Boot();
        Assert.Equal(("1.3", false), (LocalVersion, File.Exists(Root + "/a.w")));
    }

    [Theory]
    [InlineData("a.w", "damaged")]
    [InlineData("a.w", "")]
    [InlineData("a.w", null)] // some program has removed it
    [InlineData(RVL, "<VersionAssets Version=\"1.1\">\n  <Vers")]
    [InlineData(RVL, "")]
    public void ADamagedFileServesNobodyAndTheNextCheckReplacesIt(string file, string? text)
    {
        Preferences.Set("SilentState", 3);
        Update();
        Boot();
        Assert.Equal(("new a", false), (Serving("a.w"), IsUnfinished));

        File.Delete($"{Root}/{file}");
        if (text != null)
            File.WriteAllText($"{Root}/{file}", text);
        Boot();
        Assert.Equal(("old a", true, true), (Serving("a.w"), IsUnfinished, InstalledFiles.IsDamaged));
        Assert.Equal(file == RVL, File.Exists(Root + "/a.w")); // a damaged list says nothing against a file
        int asked = _server.Requests.Count;
        Check();
        Until(() => _heard is [.., ResState.None]); // it may tell of the list before
        Assert.Equal(("new a", "new b", false), (Serving("a.w"), Serving("b/b.w"), IsUnfinished));
        Assert.Equal(file == RVL ? [RVL] : [RVL, "a.w"], _server.Requests.Skip(asked));

        Assert.True(InstalledFiles.Restore());
        Boot();
        Assert.Equal(("old a", "old b", "1.0", false), (Serving("a.w"), Serving("b/b.w"), LocalVersion, IsUnfinished));
    }

    [Fact]
    public void ADamagedSoundKeepsNobodyFromPlaying()
    {
        Preferences.Set("SilentState", 3);
        Publish("1.1", ("a.w", "new a"), ("audio/s.w", "sound"));
        Update();
        Boot();
        File.WriteAllText(Root + "/audio/s.w", "damaged");
        Assert.False(File.Exists(InstalledFiles.Locate("audio/s.w")));
        Assert.Equal((false, false), (IsUnfinished, InstalledFiles.IsDamaged));

        Boot();
        Update("1.1"); // the same version
        Assert.Equal("sound", Serving("audio/s.w"));

        Publish("1.2", ("a.w", "new a"), ("audio/s.w", "other"), ("audio/t.w", "sound"));
        _server.Stalls = "audio/t.w";
        Check("1.2");
        Until(() => File.ReadAllText(Root + "/audio/s.w") == "other");
        Boot();
        Assert.False(IsUnfinished);
        _server.Stalls = null;
        Update("1.2");
        Assert.Equal(("other", "sound"), (Serving("audio/s.w"), Serving("audio/t.w")));
    }

    [Theory]
    [InlineData("folder")]
    [InlineData("link that leads nowhere")]
    [InlineData("file instead of its folder")]
    [InlineData("altered version")] // of the list: no later one would seem to be newer
    public void WhateverBecameOfAFileTheNextVersionTakesItsPlace(string fault)
    {
        Preferences.Set("SilentState", 3);
        Update();
        string file = Root + "/b/b.w", list = $"{Root}/{RVL}";
        if (fault == "altered version")
            File.WriteAllText(list, File.ReadAllText(list).Replace("\"1.1\"", "\"9.1\""));
        else
            File.Delete(file);
        if (fault == "folder")
            File.WriteAllText(Directory.CreateDirectory(file).FullName + "/other", "");
        else if (fault == "link that leads nowhere")
            File.CreateSymbolicLink(file, Root + "/nowhere");
        else if (fault == "file instead of its folder")
        {
            Directory.Delete(Root + "/b");
            File.WriteAllText(Root + "/b", "");
        }
        Boot();
        Assert.Equal(("old b", true), (Serving("b/b.w"), IsUnfinished));
        Publish("1.2", ("a.w", "new a"), ("b/b.w", "newest b"), ("same.w", "same"));
        Check("1.2");
        Until(() => _heard is [.., ResState.None]); // it may tell of the list before
        Assert.Equal(("newest b", "1.2", false), (Serving("b/b.w"), LocalVersion, IsUnfinished));
    }

    [Fact]
    public void AnyNameFindsItsWay()
    {
        Preferences.Set("SilentState", 3);
        Publish("1.1", ("a#1?/50%25 &+é/a.w", "new"));
        Update();
        Assert.Equal("new", Serving("a#1?/50%25 &+é/a.w"));
    }

    [Theory]
    [InlineData("1.1")] // a package has a lower version than its release, so the move sees nothing newer
    [InlineData("1.2")]
    public void DownloadsBesideAnotherPackageWaitForTheNextCheck(string packaged)
    {
        Preferences.Set("SilentState", 3);
        Publish("1.1", ("a.w", "new a"), ("same.w", "same"), ("late.w", "late"));
        Update();
        Boot();
        Assert.False(IsUnfinished);

        Install(packaged, ("a.w", "newest a"), ("same.w", "another"));
        Boot();
        Assert.True(IsUnfinished);
        Update("1.1"); // the server is still behind, and by its number there would be nothing to do
        Assert.Equal(("new a", "same", false), (File.ReadAllText(Root + "/a.w"), File.ReadAllText(Root + "/same.w"), IsUnfinished));
    }

    [Fact]
    public void AnotherPackageWithoutDownloadsPlaysAtOnce()
    {
        Install("1.0", ("a.w", "another"));
        Boot();
        Assert.False(IsUnfinished);
        Assert.Equal(File.ReadAllText($"{_folder}/data/assets/abfiles/{RVL}"), File.ReadAllText($"{Root}/{RVL}"));
    }

    [Theory]
    [InlineData("damaged", ErrorState.FileMD5InValid)]
    [InlineData("missing", ErrorState.NetError)]
    [InlineData("cut", ErrorState.NetError)]
    [InlineData("stalls", ErrorState.NetError)]
    [InlineData("disk", ErrorState.WriteFileError)]
    [InlineData("list", ErrorState.ServerRVLError)]
    [InlineData("version", ErrorState.ServerRVLError)]
    [InlineData("path", ErrorState.ServerRVLError)]
    public void AFailureIsToldOnceAndARetryMendsIt(string fault, ErrorState error)
    {
        Preferences.Set("SilentState", 3);
        Publish(fault == "version" ? "one" : "1.1", (fault == "path" ? "../a.w" : "a.w", "new a"));
        (_server.Cuts, _server.Stalls, LongestSilence) = (fault == "cut" ? "a.w" : null, fault == "stalls" ? "a.w" : null, fault == "stalls" ? 1 : 15);
        if (fault is "damaged" or "list")
            _server.Files[fault == "list" ? RVL : "a.w"] = [1];
        if (fault == "missing")
            _server.Files.Remove("a.w");
        if (fault == "disk")
            Directory.CreateDirectory(Root + "/a.w.part");
        Update();
        Assert.Equal([error], _heard.OfType<ErrorState>());
        Assert.Equal(("1.0", false), (LocalVersion, IsUnfinished));
        Assert.Empty(Directory.GetFiles(_folder + "/home", "a.w*", SearchOption.AllDirectories));

        (_server.Cuts, _server.Stalls, LongestSilence) = (null, null, 15);
        Directory.CreateDirectory(Root + "/a.w.part").Delete();
        Publish("1.1", ("a.w", "new a"));
        Update();
        Assert.Equal(("1.1", "new a"), (LocalVersion, File.ReadAllText(Root + "/a.w")));
    }

    [Fact]
    public void WhatIsLongerThanTheListSaysIsBrokenOff()
    {
        byte[] flood = new byte[32 << 20];
        PublishPatch("late/c.w", "late");
        _server.Files["patch_1.1.zip"] = flood;
        ResourcesUpdater updater = Update();
        Until(() => updater.PatchError == ErrorState.FileMD5InValid);

        Publish("1.2", ("a.w", "new a"));
        _server.Files["a.w"] = flood;
        Update("1.2");
        Assert.Equal([ErrorState.FileMD5InValid], _heard.OfType<ErrorState>());
        Until(() => _server.BrokenOff == 1);
        Assert.DoesNotContain(Directory.GetFiles(_folder + "/home", "*", SearchOption.AllDirectories), file => new FileInfo(file).Length > 1 << 20);
    }

    [Fact]
    public void OneProgramWaitsForTheOtherAndThenTakesWhatThatHasFetched()
    {
        Preferences.Set("SilentState", 3);
        var other = new FileStream(_folder + "/home/update.lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        ResourcesUpdater updater = Check();
        for (int frame = 0; frame < 30; frame++)
            MainLoop.RunFrame(1.0 / 60);
        Assert.Empty(_server.Requests);

        File.WriteAllText(Root + "/a.w", "new a");
        File.WriteAllText(Root + "/b.w", "new b");
        File.WriteAllText($"{Root}/{RVL}", File.ReadAllText(_folder + "/list"));
        other.Dispose();
        Until(() => _heard.Count > 0);
        Assert.Equal((ResState.None, true, 0), (Assert.Single(_heard), updater.IsOutdated, _server.Requests.Count));
        Update();
        Assert.False(Check().IsOutdated);
    }

    [Fact]
    public void AnInterruptedUpdateLocksTheGameUntilTheFilesAreOfOneVersionAgain()
    {
        Preferences.Set("SilentState", 3);
        _server.Stalls = "b/b.w";
        Check();
        Until(() => File.Exists(Root + "/a.w"));
        Boot();
        Assert.True(IsUnfinished);

        // The studio takes its release back: by number and list, all would seem to be in order.
        _server.Stalls = null;
        Publish("1.0", ("a.w", "old a"), ("b/b.w", "old b"), ("same.w", "same"));
        Update("1.0");
        Assert.Equal(("old a", false), (File.ReadAllText(Root + "/a.w"), IsUnfinished));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ALaterUpdaterTakesThePatchOver(bool knowsRanges)
    {
        byte[] archive = PublishPatch("late/c.w", "late");
        (_server.KnowsRanges, _server.Stalls) = (knowsRanges, "patch_1.1.zip");
        ResourcesUpdater first = Update();
        var part = new FileInfo(Root + "/patch_1.1_temp.zip");
        Until(() => new FileInfo(part.FullName) is { Exists: true, Length: > 0 });
        first.RemoveUpdater();
        Assert.Equal(("1.0", true), (LocalVersion, first.GetSilentDownLoadState()));

        _server.Stalls = null;
        long before = _server.Sent;
        Update();
        Until(() => GameUtil.GetSilentState() == SilentState.UpLoaclRVLFinish);
        Assert.Equal(("1.1", "late"), (LocalVersion, File.ReadAllText(Root + "/late/c.w")));
        Assert.Equal(knowsRanges, _server.Sent - before - _server.Files[RVL].Length < archive.Length);
        Assert.Empty(Directory.GetFiles(Root, "*.zip"));
    }

    [Theory]
    [InlineData("../c.w", false)]
    [InlineData("late/c.w", true)]
    public void ABadPatchIsNotUnpacked(string name, bool isDamaged)
    {
        PublishPatch(name, "late")[0] ^= (byte)(isDamaged ? 1 : 0);
        ResourcesUpdater updater = Update();
        Until(() => updater.PatchError == ErrorState.FileMD5InValid);
        Assert.Equal(SilentState.None, GameUtil.GetSilentState());
        Assert.Empty(Directory.GetFiles(_folder, "c.w*", SearchOption.AllDirectories));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APatchOfAnEarlierVersionLeavesTheUpdateUnfinished(bool isUpdaterRemoved)
    {
        PublishPatch("late/c.w", "older");
        ResourcesUpdater updater = Update();
        if (isUpdaterRemoved)
            updater.RemoveUpdater();
        Until(() => GameUtil.GetSilentState() == SilentState.UpLoaclRVLFinish);
        Assert.Equal(("1.0", true), (LocalVersion, IsUnfinished));
        Update("1.1");
        Assert.Equal(("1.1", "late", false), (LocalVersion, File.ReadAllText(Root + "/late/c.w"), IsUnfinished));
    }

    [Fact]
    public void APatchThatArrivesDuringALaterUpdateIsHeldAgainstThatOnesList()
    {
        byte[] archive = PublishPatch("late/c.w", "late");
        Update().RemoveUpdater();
        VersionAssetData late = Entry("late/c.w", _server.Files["late/c.w"] = GameUtil.GetBytes("later"));
        late.PackageIndex = 2;
        PublishList("1.2", [Entry("a.w", _server.Files["a.w"]), late], [new VersionZipData { ID = "patch_1.2.zip", Md5 = GameUtil.GetMd5(archive), Size = archive.Length >> 10 }]);

        ResourcesUpdater later = Check("1.2", downloads: false);
        Until(() => _heard is [ResState.NeedUpdate] && GameUtil.GetSilentState() >= SilentState.UnZipFinish);
        later.StartUpdate();
        Until(() => _heard is [.., ResState.None]);
        Assert.Equal(("1.0", true), (LocalVersion, IsUnfinished));
        Update("1.2");
        Assert.Equal(("1.2", "later", false), (LocalVersion, File.ReadAllText(Root + "/late/c.w"), IsUnfinished));
    }

    [Theory]
    [InlineData("UpdateNewRes", true)]
    [InlineData("UpdateNewRes", false)]
    [InlineData("UpdateNewResWithTask_old", true)]
    [InlineData("UpdateNewResWithTask_old", false)]
    public void TheOtherCheckAndDownloadsFetchEveryFileOrTellWhyNot(string download, bool isSound)
    {
        Preferences.Set("SilentState", 3);
        Publish("1.1", [.. Enumerable.Range(0, 11).Select(i => ($"{i}.w", $"file {i}"))]);
        List<VersionAssetData> wanted = VersionList.Read(File.ReadAllText(_folder + "/list"), VersionList.Asset, out _);
        _server.Files["10.w"][0] ^= (byte)(isSound ? 0 : 1);
        ResourcesUpdater updater = Listener("1.1", downloads: false);
        Start(updater, "OnUpdateVersionRes");
        Until(() => _heard is [ResState.NeedUpdate]);
        Start(updater, download, wanted);
        Until(() => _heard.Count > 1);
        Assert.Equal([ResState.NeedUpdate, isSound ? ResState.None : ErrorState.FileMD5InValid], _heard);
        Assert.Equal((isSound ? "1.1" : "1.0", isSound), (LocalVersion, Directory.GetFiles(Root, "*.w").Length == 11));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PackedDownloadsAreCheckedAsTheyComeAndStoredUnpacked(bool isPacked)
    {
        File.WriteAllText(_folder + "/plain", "new a");
        RecordData.CompressFileLZMA(_folder + "/plain", _folder + "/packed");
        PublishList("1.1", [Entry("a.w", _server.Files["a.w"] = isPacked ? File.ReadAllBytes(_folder + "/packed") : [1, 2])], []);
        Check().IsNeedDecompressLZMA = true;
        Until(() => _heard is [.., ResState.None]);
        Assert.Equal(isPacked ? [] : [ErrorState.WriteFileError], _heard.OfType<ErrorState>());
        Assert.Equal((isPacked ? "new a" : "old a", false), (Serving("a.w"), InstalledFiles.IsDamaged));
    }

    [Fact]
    public void TheLateListCanBeMadeOfWhatTheServerHasMore()
    {
        PublishPatch("late/c.w", "late");
        ResourcesUpdater updater = Update();
        updater.StopDownLoad();
        Call(updater, "UpdateServerRVL");
        Until(() => !updater.IsAlive);
        Assert.Equal("late", File.ReadAllText(Root + "/late/c.w"));
        Assert.Contains("late/c.w", File.ReadAllText($"{Root}/{RVL}"));
    }

    [Theory]
    [InlineData(NetworkType.Local, "fetch")]
    [InlineData(NetworkType.Cellular, "ask 300")]
    public void AwayFromALocalNetworkTheScriptsAreAsked(NetworkType reach, string heard)
    {
        var host = new SceneObject("Application").Add<ScriptHost>();
        host.OpenLua().DoString("CsharpBridge.ShowDownSilentTips = function(size) note('ask', size) end");
        Services.Device = new Device(reach);
        ResourcesUpdater updater = NewUpdater();
        updater.m_LateUpdateZipSize = 300;
        Call(updater, "CheckNetWork", () => { host.GetLua()!.DoString("note 'fetch'"); });
        Assert.Equal(heard, host.Notes());
    }

    [Fact]
    public void AReturnFromTheBackgroundStartsNoSecondExtraction()
    {
        PublishPatch("late/c.w", "late");
        ResourcesUpdater updater = Update();
        int starts = 0;
        updater.OnUnZipStart += () => starts++;
        Until(() => starts > 0);
        Call(updater, "OnPauseChanged", true);
        Call(updater, "OnPauseChanged", false);
        Until(() => GameUtil.GetSilentState() == SilentState.UpLoaclRVLFinish);
        Assert.Equal((1, "1.1"), (starts, LocalVersion));
    }

    [Fact]
    public void TheLateUpdateFetchesItsListFileByFile()
    {
        byte[] archive = PublishPatch("late/c.w", "late");
        ResourcesUpdater updater = Update();
        updater.StopDownLoad();
        updater.PauseLateUpdate();
        updater.StartLateUpdate();
        Assert.Equal((false, false), (updater.IsLateUpdating, updater.IsLateResUpdateFinish()));
        updater.ResumeLateUpdate();
        updater.StartLateUpdate();
        Until(() => !updater.IsAlive);
        Assert.Equal(archive, File.ReadAllBytes(Root + "/patch_1.1.zip"));
    }

    [Fact]
    public void TheFullListMoveNoticesAnotherPackage()
    {
        Directory.Delete(Root, recursive: true);
        foreach (string version in (string[])["2.0", "1.5"])
        {
            Install(version, ("a.w", version));
            ResourcesUpdater updater = NewUpdater();
            updater.IsFileCompress = true;
            updater.MoveResFinishedEvent += updater.RemoveUpdater;
            Start(updater, "MovePackagedAssetsOld");
            Until(() => !updater.IsAlive);
            Assert.Equal((version, version), (LocalVersion, File.ReadAllText(Root + "/a.w")));
            Assert.EndsWith($"\"ResVersion\":\"{version}\",\"isSub\":false}}", File.ReadAllText(_folder + "/home/idata/IVD.json"));
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FilesAreCutOutOfTheirBlock(bool knowsRanges)
    {
        const int large = 2 << 20;
        byte[] block = new byte[large + 1];
        new Random(1).NextBytes(block);
        (_server.KnowsRanges, _server.Files["one"]) = (knowsRanges, block);
        _server.Files["mergerfileinfos.json"] = GameUtil.GetBytes($$"""
            { "one": [{ "FileName": "x/f.w", "EndPosition": {{large}} }, { "FileName": "f.w", "StartPosition": {{large}}, "EndPosition": {{large + 1}} }] }
            """);
        List<VersionAssetData> wanted = [Entry("f.w", [1, 2]), Entry("x/f.w", block[..large]), Entry("nowhere.w", [])];
        var splitter = new ResourcesUpdaterSplitter();
        splitter.SetResServerUrl(_server.Root);
        Coroutine task = splitter.UpdateCallBack(wanted, (stored, isEnd) => _heard.AddRange([.. stored, isEnd]), null);
        Until(() => task.IsDone);
        Assert.Equal([wanted[1], true], _heard);
        Assert.Equal(wanted[1].Md5, AtomicFile.ComputeMd5(Root + "/x/f.w"));
        Assert.False(File.Exists(Root + "/f.w"));
        Assert.Equal(knowsRanges ? 4 : 2, _server.Requests.Count(path => path == "one"));
    }

    internal static void Until(Func<bool> holds)
    {
        for (var watch = Stopwatch.StartNew(); !holds(); Thread.Yield())
            Assert.True(MainLoop.RunFrame(1.0 / 60) && watch.Elapsed.TotalSeconds < 30, "It never came to that.");
    }

    private static string Serving(string file) => new TextAsset(FileLocations.Read(InstalledFiles.Locate(file)!)!).Text;

    /// <summary>What nothing calls is not public, or scripts could.</summary>
    private static object? Call(ResourcesUpdater updater, string method, params object[] arguments) =>
        typeof(ResourcesUpdater).GetMethod(method, BindingFlags.NonPublic | BindingFlags.Instance)!.Invoke(updater, arguments);

    private static void Start(ResourcesUpdater updater, string task, params object[] arguments) =>
        updater.StartCoroutine((IEnumerator<Wait>)Call(updater, task, arguments)!);

    private static VersionAssetData Entry(string id, byte[] data) => new() { ID = id, Md5 = GameUtil.GetMd5(data), Size = 1, PackageIndex = 1 };

    private void Install(string version, params (string Id, string Text)[] files)
    {
        string root = _folder + "/data/assets/abfiles";
        foreach (var (id, text) in files)
            AtomicFile.Write($"{root}/{id}", GameUtil.GetBytes(text));
        VersionList.Write($"{root}/{RVL}", version, files.Select(file => Entry(file.Id, GameUtil.GetBytes(file.Text))), []);
    }

    private void Publish(string version, params (string Id, string Text)[] files) =>
        PublishList(version, [.. files.Select(file => Entry(file.Id, _server.Files[file.Id] = GameUtil.GetBytes(file.Text)))], []);

    private void PublishList(string version, VersionAssetData[] files, VersionZipData[] zips)
    {
        VersionList.Write(_folder + "/list", version, files, zips);
        _server.Files[RVL] = File.ReadAllBytes(_folder + "/list");
    }

    /// <summary>The list names the file "late/c.w" with the text "late"; the archive holds what is given.</summary>
    private byte[] PublishPatch(string name, string text)
    {
        var memory = new MemoryStream();
        using (var zip = new ZipArchive(memory, ZipArchiveMode.Create))
        {
            string list = Entry(name, GameUtil.GetBytes(text)).ToString();
            foreach (var (file, content) in new[] { (name, text), (SUBPACK_FILELIST, list), ("filling", new('x', 50_000)) })
            {
                using Stream stream = zip.CreateEntry(file, CompressionLevel.NoCompression).Open();
                stream.Write(GameUtil.GetBytes(content));
            }
        }
        byte[] archive = _server.Files["patch_1.1.zip"] = memory.ToArray();
        VersionAssetData late = Entry("late/c.w", _server.Files["late/c.w"] = GameUtil.GetBytes("late"));
        late.PackageIndex = 2;
        PublishList("1.1", [late], [new VersionZipData { ID = "patch_1.1.zip", Md5 = GameUtil.GetMd5(archive), Size = archive.Length >> 10, PackageIndex = 3 }]);
        return archive;
    }

    /// <summary>Starts the program anew, up to the end of the move.</summary>
    private void Boot()
    {
        AssetBundleManager.Instance.Dispose();
        ProcessState.Reset();
        Application.Start(_folder + "/home", _folder + "/data");
        FileManager.Init();
        ResourcesUpdater updater = NewUpdater();
        updater.MoveResFinishedEvent += updater.RemoveUpdater;
        updater.PrepareResource();
        Until(() => !updater.IsAlive);
    }

    private static ResourcesUpdater NewUpdater() => new SceneObject("Updater").Add<ResourcesUpdater>();

    private ResourcesUpdater Check(string version = "1.1", bool downloads = true)
    {
        ResourcesUpdater updater = Listener(version, downloads);
        updater.CheckUpdater();
        return updater;
    }

    private ResourcesUpdater Listener(string version, bool downloads)
    {
        _heard.Clear();
        ResourcesUpdater updater = NewUpdater();
        updater.SetResServerUrl(_server.Root);
        ResourcesManager.Instance.SetResServerUrl(null);
        updater.SetServerVersion(version);
        updater.UpdateErrorEvent += error => _heard.Add(error);
        updater.CheckUpdateEvent += state =>
        {
            _heard.Add(state);
            if (state == ResState.NeedUpdate && downloads)
                updater.StartUpdate();
        };
        return updater;
    }

    private ResourcesUpdater Update(string version = "1.1")
    {
        ResourcesUpdater updater = Check(version);
        Until(() => _heard is [.., ErrorState or ResState.None]);
        if (_heard.OfType<ErrorState>().Any())
            updater.RemoveUpdater();
        return updater;
    }
}
