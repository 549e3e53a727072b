/*
 * Checks the resource updater end to end, with real files in a temporary folder and a local web
 * server that can stall, cut or alter its answers. The constructor installs a package of version
 * 1.0 and publishes version 1.1, so a test starts with an update waiting. A test then publishes,
 * damages or deletes files, runs an updater, and compares the recorded events, the server's
 * requests and the files on disk. Updater and game keep static state, so a changed package or a
 * damaged download is noticed after SimulateRestart, which resets that state. Time passes only in
 * RunUntil or explicit calls of MainLoop.RunFrame, so a started update makes progress while a test
 * waits.
 */
using System.Diagnostics;
using System.IO.Compression;
using System.Reflection;
using System.Text;
using Frameward.Game.Tests.Shell;
using static Frameward.Game.Update.ResourcesUpdater;

namespace Frameward.App.Tests.Updates;

/// <summary>Tests the updater with small files on a local web server.</summary>
public sealed class UpdaterTests : IDisposable
{
    /// <summary>
    /// Root of the files on disk: "home" holds what the game writes, "data" the installed package,
    /// and "list" a copy of the version list published last. Dispose deletes it with its contents.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("update").FullName;
    private readonly FileServer _server = new();
    /// <summary>
    /// Takes both ResState and ErrorState values in the order in which they are raised, so one list
    /// pattern can check how an update ended. CreateUpdaterAndRecordEvents empties it before a new
    /// updater is used.
    /// </summary>
    private readonly List<object> _events = [];

    /// <summary>
    /// xUnit creates a new instance for each test and each row of a theory, so this state is built
    /// anew every time. "same.w" has the same text in both versions, so an update to 1.1 has to
    /// fetch just the other two files.
    /// </summary>
    public UpdaterTests()
    {
        InstallPackage("1.0", ("a.w", "old a"), ("b/b.w", "old b"), ("same.w", "same"));
        PublishVersion("1.1", ("a.w", "new a"), ("b/b.w", "new b"), ("same.w", "same"));
        SimulateRestart();
    }

    private string DownloadFolder => _folder + "/home/abfiles";
    /// <summary>
    /// Parsed from the file at each access, so it shows what is on disk now and not what an updater
    /// holds in memory.
    /// </summary>
    private string? LocalVersion => ParseVersionFromXML($"{DownloadFolder}/{RVL}");

    /// <summary>
    /// The static state is reset as well, so that paths into this folder do not leak into the next
    /// test. The folder goes last, after the server and the bundle manager that were used with it.
    /// </summary>
    public void Dispose()
    {
        AssetBundleManager.Instance.Dispose();
        GlobalStateResetter.Reset();
        _server.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void UpdateDownloadsOnlyChangedFiles()
    {
        // The tests that call PublishPatch leave this preference alone and watch it change
        // instead; here no patch is involved.
        Preferences.Set("SilentState", 3);
        RunUpdate();
        Assert.Equal([ResState.NeedUpdate, ResState.None], _events);
        // The requests are sorted because the downloads may arrive in any order. "same.w" is
        // missing from them: its checksum in the new list equals that of the packaged file.
        Assert.Equal([RVL, "a.w", "b/b.w"], _server.Requests.Order(StringComparer.Ordinal));
        Assert.Equal(("1.1", "new b", false), (LocalVersion, File.ReadAllText(DownloadFolder + "/b/b.w"), IsUpdateRequired));
        // The installed version is already 1.1, so not even the version list is requested and the
        // count stays at 3.
        RunUpdate("1.1");
        Assert.Equal(3, _server.Requests.Count);

        // Version 1.2 no longer lists "b/b.w", so the update has to remove the downloaded copy.
        PublishVersion("1.2", ("a.w", "new a"));
        RunUpdate("1.2");
        Assert.False(File.Exists(DownloadFolder + "/b/b.w"));

        // The package is now newer than the downloaded 1.2. The restart has to take over its list
        // and drop the downloaded "a.w", which would otherwise hide the packaged one.
        InstallPackage("1.3", ("a.w", "packaged a"));
        SimulateRestart();
        Assert.Equal(("1.3", false), (LocalVersion, File.Exists(DownloadFolder + "/a.w")));
    }

    /// <summary>
    /// The rows damage a downloaded file or the version list. A null text leaves the file deleted,
    /// and the long text is a list that breaks off in the middle of an element.
    /// </summary>
    [Theory]
    [InlineData("a.w", "damaged")]
    [InlineData("a.w", "")]
    [InlineData("a.w", null)] // deleted outside the game
    [InlineData(RVL, "<VersionAssets Version=\"1.1\">\n  <Vers")]
    [InlineData(RVL, "")]
    public void MissingOrCorruptedFileIsDownloadedAgain(string file, string? text)
    {
        Preferences.Set("SilentState", 3);
        RunUpdate();
        SimulateRestart();
        Assert.Equal(("new a", false), (ReadInstalledFile("a.w"), IsUpdateRequired));

        File.Delete($"{DownloadFolder}/{file}");
        if (text != null)
            File.WriteAllText($"{DownloadFolder}/{file}", text);
        SimulateRestart();
        // While the download is unusable, the packaged "old a" is read in its place, and the
        // damage counts as a required update.
        Assert.Equal(("old a", true, true), (ReadInstalledFile("a.w"), IsUpdateRequired, InstalledFiles.HasCorruptedRequiredFile));
        Assert.Equal(file == RVL, File.Exists(DownloadFolder + "/a.w")); // damage to the version list does not affect other files
        // Requests made so far belong to the first update; what follows is the repair alone.
        int previousRequests = _server.Requests.Count;
        StartUpdateCheck();
        RunUntil(() => _events is [.., ResState.None]); // the damaged list may be reported first
        Assert.Equal(("new a", "new b", false), (ReadInstalledFile("a.w"), ReadInstalledFile("b/b.w"), IsUpdateRequired));
        // With a damaged list, the downloaded files still match the new list, so the list alone is
        // fetched. With a damaged "a.w", the list and that file are fetched, but not the intact
        // "b/b.w".
        Assert.Equal(file == RVL ? [RVL] : [RVL, "a.w"], _server.Requests.Skip(previousRequests));

        // Deleting the downloads on purpose is not damage: after the restart the packaged version
        // 1.0 is in use again and no update is required.
        Assert.True(InstalledFiles.DeleteDownloads());
        SimulateRestart();
        Assert.Equal(("old a", "old b", "1.0", false), (ReadInstalledFile("a.w"), ReadInstalledFile("b/b.w"), LocalVersion, IsUpdateRequired));
    }

    /// <summary>
    /// Files under "audio/" are treated as optional: damage to them is repaired by the next update
    /// but does not keep the player out of the game. The same damage to "a.w" would set both flags
    /// checked here.
    /// </summary>
    [Fact]
    public void CorruptedSoundFileDoesNotBlockGame()
    {
        Preferences.Set("SilentState", 3);
        PublishVersion("1.1", ("a.w", "new a"), ("audio/s.w", "sound"));
        RunUpdate();
        SimulateRestart();
        File.WriteAllText(DownloadFolder + "/audio/s.w", "damaged");
        // The package has no "audio/s.w", so there is no older copy to fall back to. File.Exists
        // also gives false for a null path.
        Assert.False(File.Exists(InstalledFiles.ResolvePath("audio/s.w")));
        Assert.Equal((false, false), (IsUpdateRequired, InstalledFiles.HasCorruptedRequiredFile));

        SimulateRestart();
        // The version numbers are equal, which made the updater skip its requests in
        // UpdateDownloadsOnlyChangedFiles. Here the damaged sound still has to be fetched again.
        RunUpdate("1.1"); // the same version as before
        Assert.Equal("sound", ReadInstalledFile("audio/s.w"));

        // Version 1.2 changes one sound and adds another whose download stalls, so the update
        // stops with "audio/s.w" replaced and "audio/t.w" missing.
        PublishVersion("1.2", ("a.w", "new a"), ("audio/s.w", "other"), ("audio/t.w", "sound"));
        _server.StalledFile = "audio/t.w";
        StartUpdateCheck("1.2");
        // ReadAllText throws if the file is missing, so this condition also relies on the old copy
        // staying in place until the new one replaces it.
        RunUntil(() => File.ReadAllText(DownloadFolder + "/audio/s.w") == "other");
        SimulateRestart();
        // What is left of the update concerns sounds, so the half-finished state does not block
        // the game.
        Assert.False(IsUpdateRequired);
        _server.StalledFile = null;
        RunUpdate("1.2");
        Assert.Equal(("other", "sound"), (ReadInstalledFile("audio/s.w"), ReadInstalledFile("audio/t.w")));
    }

    /// <summary>
    /// Each row puts something in the way of "b/b.w" or alters the list, so that simply writing the
    /// new file, or comparing version numbers, would not be enough.
    /// </summary>
    [Theory]
    [InlineData("folder")]
    [InlineData("link that leads nowhere")]
    [InlineData("file instead of its folder")]
    [InlineData("altered version")] // an altered version number, which makes every later version appear older
    public void NextUpdateReplacesMissingOrAlteredFile(string fault)
    {
        Preferences.Set("SilentState", 3);
        RunUpdate();
        string file = DownloadFolder + "/b/b.w", list = $"{DownloadFolder}/{RVL}";
        // The search text includes the quotation marks, so it replaces a whole attribute value and
        // not part of a longer number.
        if (fault == "altered version")
            File.WriteAllText(list, File.ReadAllText(list).Replace("\"1.1\"", "\"9.1\""));
        else
            File.Delete(file);
        // The folder takes the name of the file and is not empty, so it can neither be overwritten
        // as a file nor removed as an empty folder.
        if (fault == "folder")
            File.WriteAllText(Directory.CreateDirectory(file).FullName + "/other", "");
        else if (fault == "link that leads nowhere")
            File.CreateSymbolicLink(file, DownloadFolder + "/nowhere");
        else if (fault == "file instead of its folder")
        {
            // Works without the recursive option because "b/b.w", the sole file in the folder, was
            // deleted above. The name "b" must be free before a file can take it.
            Directory.Delete(DownloadFolder + "/b");
            File.WriteAllText(DownloadFolder + "/b", "");
        }
        SimulateRestart();
        // In the row with the altered version, "b/b.w" itself is intact, yet the packaged text is
        // read: downloads are not used on the word of a list that was changed.
        Assert.Equal(("old b", true), (ReadInstalledFile("b/b.w"), IsUpdateRequired));
        // 1.2 is lower than the 9.1 of the altered list, so the update succeeds only if that
        // number is not taken as the installed version.
        PublishVersion("1.2", ("a.w", "new a"), ("b/b.w", "newest b"), ("same.w", "same"));
        StartUpdateCheck("1.2");
        RunUntil(() => _events is [.., ResState.None]); // the damaged list may be reported first
        Assert.Equal(("newest b", "1.2", false), (ReadInstalledFile("b/b.w"), LocalVersion, IsUpdateRequired));
    }

    /// <summary>
    /// The path must be escaped for the request but kept as it is on disk. Unescaped, "#" would cut
    /// the address off as a fragment and "?" would start a query; "%25" would become "%" if it were
    /// decoded once too often.
    /// </summary>
    [Fact]
    public void FilePathMayContainSpecialCharacters()
    {
        Preferences.Set("SilentState", 3);
        PublishVersion("1.1", ("a#1?/50%25 &+é/a.w", "new"));
        RunUpdate();
        Assert.Equal("new", ReadInstalledFile("a#1?/50%25 &+é/a.w"));
    }

    [Fact]
    public void DownloadsAreRecheckedAfterPackageChange()
    {
        Preferences.Set("SilentState", 3);
        // "same.w" equals the packaged file and is therefore not downloaded, while "late.w" exists
        // in no package. Both matter when the package changes below.
        PublishVersion("1.1", ("a.w", "new a"), ("same.w", "same"), ("late.w", "late"));
        RunUpdate();
        SimulateRestart();
        Assert.False(IsUpdateRequired);

        InstallPackage("1.1", ("a.w", "newest a"), ("same.w", "another")); // the same version number as the installed files, but different content
        SimulateRestart();
        // The downloaded list expects "same" in "same.w", but the package that used to supply it
        // now holds "another", and there is no downloaded copy.
        Assert.True(IsUpdateRequired);
        RunUpdate("1.1"); // the server has no newer version, so comparing version numbers is not enough
        // Both texts are read from the download folder: "a.w" keeps its download, and "same.w" now
        // needs one of its own.
        Assert.Equal(("new a", "same", false), (File.ReadAllText(DownloadFolder + "/a.w"), File.ReadAllText(DownloadFolder + "/same.w"), IsUpdateRequired));
    }

    /// <summary>The version list of a package has a lower version than the release, so that a new installation looks for updates.</summary>
    [Theory]
    [InlineData("1.2", "1.1")]
    [InlineData("2.0", "2.0")] // the version of a package cannot be lower than that of its release if the minor number is 0
    public void NewerPackageReplacesDownloadsWithoutServer(string release, string version)
    {
        Preferences.Set("SilentState", 3);
        PublishVersion("1.1", ("a.w", "new a"), ("late.w", "late"));
        RunUpdate();
        // The first package was installed without a release, so this value comes from the update.
        Assert.Equal("1.1", InstalledRelease);

        // In the first row the package's list has version 1.1, the same as the downloads. Only its
        // release, 1.2, shows that the package is newer.
        InstallRelease(release, version, ("a.w", "newest a"), ("added.w", "added"));
        SimulateRestart();
        // "a.w" now comes from the package. "late.w" is not part of it, so the earlier download
        // stays in use instead of being lost.
        Assert.Equal(("newest a", "late", release, false), (ReadInstalledFile("a.w"), ReadInstalledFile("late.w"), InstalledRelease, IsUpdateRequired));

        PublishVersion(release, ("a.w", "newest a"), ("added.w", "added"), ("late.w", "later"));
        int previousRequests = _server.Requests.Count;
        RunUpdate(release);
        // "a.w" and "added.w" already match the package, so the list and the changed "late.w" are
        // fetched and nothing else.
        Assert.Equal([RVL, "late.w"], _server.Requests.Skip(previousRequests));
    }

    /// <summary>Players who receive an update before they install the new program already have its files.</summary>
    [Theory]
    [InlineData("1.1")]
    [InlineData(null)] // the update was installed by an older version of the game, which did not store the release
    public void PackageOfInstalledReleaseNeedsNoUpdate(string? storedRelease)
    {
        Preferences.Set("SilentState", 3);
        PublishVersion("1.1", ("a.w", "new a"), ("same.w", "same"), ("late.w", "late"));
        RunUpdate();
        // Overwrites the release that the update has just stored. A null row becomes an empty
        // text, and the restart must then work out the release without it.
        Preferences.Set("UpdateRelease", storedRelease ?? "");
        // The list of the package says 1.0 although its release is 1.1. Compared with the
        // downloaded 1.1 by version alone, it would look like an older package.
        InstallRelease("1.1", "1.0", ("a.w", "new a"), ("same.w", "same"));
        SimulateRestart();
        // "late.w" is not in the package and still comes from the earlier update, so the downloads
        // must have survived the change of package.
        Assert.Equal(("new a", "late", "1.1", false), (ReadInstalledFile("a.w"), ReadInstalledFile("late.w"), InstalledRelease, IsUpdateRequired));
    }

    /// <summary>
    /// A finished patch is forgotten together with its files, so that it can be installed again,
    /// but a reward already received stays on record.
    /// </summary>
    [Theory]
    [InlineData(SilentState.UpLoaclRVLFinish, SilentState.None)]
    [InlineData(SilentState.GetRewardFinish, SilentState.GetRewardFinish)]
    public void PackagedFilesAreUsedAfterPlayerDeletesDownloads(SilentState patchState, SilentState expectedState)
    {
        Preferences.Set("SilentState", (int)patchState);
        InstallRelease("1.0", "0.9", ("a.w", "old a"));
        PublishVersion("1.1", ("a.w", "new a"), ("late.w", "late"));
        RunUpdate();
        // Removes the version list together with the files, so the restart finds no trace of
        // version 1.1 in this folder.
        Directory.Delete(DownloadFolder, recursive: true);
        SimulateRestart();
        // The release falls back from 1.1 to the package's 1.0. The missing "late.w" does not make
        // an update required, because the packaged list does not name it.
        Assert.Equal((expectedState, "1.0", "old a", false), (GameUtil.GetSilentState(), InstalledRelease, ReadInstalledFile("a.w"), IsUpdateRequired));
    }

    [Fact]
    public void RewardIsNotGrantedAgainAfterPlayerDeletesDownloads()
    {
        Preferences.Set("SilentState", (int)SilentState.GetRewardFinish);
        PublishVersion("1.1", ("a.w", "new a"), ("late.w", "late"));
        RunUpdate();
        Directory.Delete(DownloadFolder, recursive: true);
        SimulateRestart();
        // The files are fetched a second time. The state must still be GetRewardFinish afterwards,
        // since falling back to an earlier one would open the way to a second reward.
        RunUpdate();
        Assert.Equal((SilentState.GetRewardFinish, "new a", "late"), (GameUtil.GetSilentState(), ReadInstalledFile("a.w"), ReadInstalledFile("late.w")));
    }

    [Fact]
    public void NewPackageNeedsNoUpdateIfNothingWasDownloaded()
    {
        // The version is again 1.0 but "a.w" differs, so comparing numbers would miss the change.
        // As nothing was downloaded, the new list can simply replace the old copy.
        InstallPackage("1.0", ("a.w", "another"));
        SimulateRestart();
        Assert.False(IsUpdateRequired);
        Assert.Equal(File.ReadAllText($"{_folder}/data/assets/abfiles/{RVL}"), File.ReadAllText($"{DownloadFolder}/{RVL}"));
    }

    /// <summary>
    /// Whatever goes wrong, the update must report one error of the right kind, leave version 1.0
    /// usable and succeed when it is tried again.
    /// </summary>
    [Theory]
    [InlineData("damaged", ErrorState.FileMD5InValid)]
    [InlineData("missing", ErrorState.NetError)]
    [InlineData("cut", ErrorState.NetError)]
    [InlineData("stalls", ErrorState.NetError)]
    [InlineData("disk", ErrorState.WriteFileError)]
    [InlineData("list", ErrorState.ServerRVLError)]
    [InlineData("version", ErrorState.ServerRVLError)]
    [InlineData("path", ErrorState.ServerRVLError)]
    public void FailedUpdateCanBeRetried(string fault, ErrorState error)
    {
        Preferences.Set("SilentState", 3);
        // "one" cannot be read as a version number, and "../a.w" would be written outside the
        // download folder. The idle timeout set next is 1 second for the stalled download, so that
        // row does not wait the usual 15.
        PublishVersion(fault == "version" ? "one" : "1.1", (fault == "path" ? "../a.w" : "a.w", "new a"));
        (_server.InterruptedFile, _server.StalledFile, IdleTimeoutSeconds) = (fault == "cut" ? "a.w" : null, fault == "stalls" ? "a.w"
            : null, fault == "stalls" ? 1 : 15);
        // A single byte is wrong in both roles: as "a.w" it does not match the listed checksum,
        // and as the list it is not readable XML.
        if (fault is "damaged" or "list")
            _server.Files[fault == "list" ? RVL : "a.w"] = [1];
        if (fault == "missing")
            _server.Files.Remove("a.w");
        // A folder takes the name under which "a.w" is stored while it is downloaded, so opening
        // that file for writing fails.
        if (fault == "disk")
            Directory.CreateDirectory(DownloadFolder + "/a.w.part");
        RunUpdate();
        Assert.Equal([error], _events.OfType<ErrorState>());
        Assert.Equal(("1.0", false), (LocalVersion, IsUpdateRequired));
        // Neither a finished nor a partial "a.w" may remain anywhere in "home". GetFiles does not
        // return folders, so the obstacle of the "disk" row does not count.
        Assert.Empty(Directory.GetFiles(_folder + "/home", "a.w*", SearchOption.AllDirectories));

        (_server.InterruptedFile, _server.StalledFile, IdleTimeoutSeconds) = (null, null, 15);
        // CreateDirectory also succeeds if the folder exists, so this line clears the obstacle in
        // the "disk" row and does no harm in the others.
        Directory.CreateDirectory(DownloadFolder + "/a.w.part").Delete();
        // Publishing again replaces the list and "a.w" on the server, which undoes the rows that
        // altered or removed them.
        PublishVersion("1.1", ("a.w", "new a"));
        RunUpdate();
        Assert.Equal(("1.1", "new a"), (LocalVersion, File.ReadAllText(DownloadFolder + "/a.w")));
    }

    /// <summary>The sizes in the version list are only shown to the player.</summary>
    [Fact]
    public void DownloadCanBeLargerThanListedSize()
    {
        byte[] archive = PublishPatch("late/c.w", "late");
        // The archive holds more than 50,000 bytes, so its listed size is 48 or more (50,000 >> 10
        // = 48). The list is changed to claim 1, far below the real size.
        string text = new('a', 5000), list = Encoding.UTF8.GetString(_server.Files[RVL]).Replace($"Size=\"{archive.Length >> 10}\"", "Size=\"1\"");
        _server.Files[RVL] = GameUtil.GetBytes(list);
        RunUpdate();
        RunUntil(() => GameUtil.GetSilentState() == SilentState.UpLoaclRVLFinish);
        // CreateEntry also gives 1 as the size of this file of 5,000 characters, so the same rule
        // is checked for a single file.
        PublishVersion("1.2", ("a.w", text));
        RunUpdate("1.2");
        Assert.Equal(text, ReadInstalledFile("a.w"));
    }

    [Fact]
    public void TooLargePatchIsNotDownloaded()
    {
        PublishPatch("late/c.w", "late");
        // 1 << 40 is 1,099,511,627,776 bytes, far more than the listed size allows for. The
        // updater must give up on the reported length, before any of the archive is fetched.
        _server.ReportedLength = 1L << 40;
        ResourcesUpdater updater = RunUpdate();
        RunUntil(() => updater.PatchError == ErrorState.FileMD5InValid);
        Assert.Equal(1, _server.Requests.Count(path => path == "patch_1.1.zip")); // only the request for the length
    }

    [Fact]
    public void UpdaterWaitsForOtherProcessAndUsesItsDownloads()
    {
        Preferences.Set("SilentState", 3);
        // Opening the lock file with FileShare.None stands for another running copy of the game
        // that is in the middle of an update.
        var other = new FileStream(_folder + "/home/update.lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        ResourcesUpdater updater = StartUpdateCheck();
        // Thirty frames give the updater the chance to send a request too early. RunUntil cannot
        // be used, as there is no event to wait for.
        for (int frame = 0; frame < 30; frame++)
            MainLoop.RunFrame(1.0 / 60);
        Assert.Empty(_server.Requests);

        File.WriteAllText(DownloadFolder + "/a.w", "new a");
        File.WriteAllText(DownloadFolder + "/b.w", "new b");
        // "list" is the copy of the published version 1.1, so the other process appears to have
        // finished that update before the lock is released below.
        File.WriteAllText($"{DownloadFolder}/{RVL}", File.ReadAllText(_folder + "/list"));
        other.Dispose();
        RunUntil(() => _events.Count > 0);
        // The update counts as done without a single request, but this process started with the
        // older files, which is what AreLoadedFilesOutdated reports.
        Assert.Equal((ResState.None, true, 0), (Assert.Single(_events), updater.AreLoadedFilesOutdated, _server.Requests.Count));
        RunUpdate();
        Assert.False(StartUpdateCheck().AreLoadedFilesOutdated);
    }

    [Fact]
    public void InterruptedUpdateCanBeRolledBack()
    {
        Preferences.Set("SilentState", 3);
        _server.StalledFile = "b/b.w";
        StartUpdateCheck();
        // "b/b.w" stalls, so the restart comes when "a.w" has been replaced and the new version
        // list has not been stored.
        RunUntil(() => File.Exists(DownloadFolder + "/a.w"));
        SimulateRestart();
        Assert.True(IsUpdateRequired);

        // The interrupted update to version 1.1 has already replaced the file "a.w". Let the server respond again, so that the rollback to version 1.0 can
        // restore the old file.
        _server.StalledFile = null;
        PublishVersion("1.0", ("a.w", "old a"), ("b/b.w", "old b"), ("same.w", "same"));
        RunUpdate("1.0");
        // The text is read from the download folder, so the rollback must have put the old file
        // there; the fallback to the package would not satisfy this check.
        Assert.Equal(("old a", false), (File.ReadAllText(DownloadFolder + "/a.w"), IsUpdateRequired));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void InterruptedPatchDownloadIsFinishedLater(bool supportsRanges)
    {
        byte[] archive = PublishPatch("late/c.w", "late");
        (_server.SupportsRangeRequests, _server.StalledFile) = (supportsRanges, "patch_1.1.zip");
        // RunUpdate returns at ResState.None, while the patch is still being fetched in the
        // background.
        ResourcesUpdater first = RunUpdate();
        var part = new FileInfo(DownloadFolder + "/patch_1.1_temp.zip");
        // A FileInfo keeps the values of its first look at the disk, so a new one is made for each
        // check. Some bytes must have arrived, or there would be nothing to resume.
        RunUntil(() => new FileInfo(part.FullName) is { Exists: true, Length: > 0 });
        first.RemoveUpdater();
        // The version stays at 1.0 until the patch is installed, even though the update itself has
        // ended without an error.
        Assert.Equal(("1.0", true), (LocalVersion, first.GetSilentDownLoadState()));

        _server.StalledFile = null;
        long before = _server.TotalResponseBodyBytes;
        RunUpdate();
        RunUntil(() => GameUtil.GetSilentState() == SilentState.UpLoaclRVLFinish);
        Assert.Equal(("1.1", "late"), (LocalVersion, File.ReadAllText(DownloadFolder + "/late/c.w")));
        // Without the list, the bytes sent are those of the archive. If, say, 20,000 bytes were
        // already stored, a server with range support sends that much less than the whole, while
        // one without sends the whole archive again.
        Assert.Equal(supportsRanges, _server.TotalResponseBodyBytes - before - _server.Files[RVL].Length < archive.Length);
        // Looks for the partial and the finished archive alike: both must be gone once the files
        // are extracted.
        Assert.Empty(Directory.GetFiles(DownloadFolder, "*.zip"));
    }

    [Theory]
    [InlineData("../c.w", false)]
    [InlineData("late/c.w", true)]
    public void InvalidPatchIsNotExtracted(string name, bool isDamaged)
    {
        // The bit is flipped after PublishPatch has listed the checksum, so that archive no longer
        // matches it. In the other row the checksum is right (XOR with 0 changes nothing), and the
        // path inside the archive is what must be refused.
        PublishPatch(name, "late")[0] ^= (byte)(isDamaged ? 1 : 0);
        ResourcesUpdater updater = RunUpdate();
        // Waiting for the lock to be free as well ensures that work on the patch has ended before
        // the folder is searched.
        RunUntil(() => updater.PatchError == ErrorState.FileMD5InValid && CanOtherProcessApplyPatch());
        Assert.Equal(SilentState.None, GameUtil.GetSilentState());
        // The search covers the whole test folder because "../c.w" would land outside the download
        // folder, and "c.w*" also finds partial files.
        Assert.Empty(Directory.GetFiles(_folder, "c.w*", SearchOption.AllDirectories));
    }

    [Fact]
    public void PatchIsNotDownloadedAgainAfterWriteError()
    {
        PublishPatch("late/c.w", "late");
        // Makes "late/c.w" a folder with content, which the extracted file cannot replace. The
        // archive itself is valid, so the error must be about writing and not about the checksum.
        Directory.CreateDirectory(DownloadFolder + "/late/c.w/obstacle");
        ResourcesUpdater updater = RunUpdate();
        RunUntil(() => updater.PatchError == ErrorState.WriteFileError && CanOtherProcessApplyPatch());
        Directory.Delete(DownloadFolder + "/late", recursive: true);
        int previousRequests = _server.Requests.Count;
        RunUpdate();
        RunUntil(() => GameUtil.GetSilentState() == SilentState.UpLoaclRVLFinish);
        // Only the list is requested, so the archive from the first attempt was kept and extracted
        // again.
        Assert.Equal([RVL], _server.Requests.Skip(previousRequests));
        Assert.Equal("late", File.ReadAllText(DownloadFolder + "/late/c.w"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OutdatedPatchLeavesUpdateUnfinished(bool isUpdaterRemoved)
    {
        // The archive contains "older", while the version list has the checksum of "late". The
        // patch can therefore be installed without bringing the files up to version 1.1.
        PublishPatch("late/c.w", "older");
        ResourcesUpdater updater = RunUpdate();
        // The patch must reach its end in both rows, so its work does not depend on the updater
        // that started it.
        if (isUpdaterRemoved)
            updater.RemoveUpdater();
        RunUntil(() => GameUtil.GetSilentState() == SilentState.UpLoaclRVLFinish);
        Assert.Equal(("1.0", true), (LocalVersion, IsUpdateRequired));
        // A normal update now fetches the right "late/c.w", after which version 1.1 is complete.
        RunUpdate("1.1");
        Assert.Equal(("1.1", "late", false), (LocalVersion, File.ReadAllText(DownloadFolder + "/late/c.w"), IsUpdateRequired));
    }

    [Fact]
    public void OldPatchDoesNotCompleteNewerUpdate()
    {
        byte[] archive = PublishPatch("late/c.w", "late");
        // Starts the patch for version 1.1 and removes the updater, leaving the patch to go on by
        // itself while version 1.2 is published.
        RunUpdate().RemoveUpdater();
        VersionAssetData late = CreateEntry("late/c.w", _server.Files["late/c.w"] = GameUtil.GetBytes("later"));
        late.PackageIndex = 2;
        // The new list names another archive but gives the checksum and size of the old one, so
        // the patch already under way looks like a match, although it contains "late" and not
        // "later".
        PublishVersionList("1.2", [CreateEntry("a.w", _server.Files["a.w"]), late],
            [new VersionZipData { ID = "patch_1.2.zip", Md5 = GameUtil.GetMd5(archive), Size = archive.Length >> 10 }]);

        ResourcesUpdater later = StartUpdateCheck("1.2", startDownload: false);
        // Holds the update to 1.2 back until the old patch is unpacked, so that the two meet in
        // this order in every run. The comparison relies on the numeric order of the SilentState
        // values.
        RunUntil(() => _events is [ResState.NeedUpdate] && GameUtil.GetSilentState() >= SilentState.UnZipFinish);
        later.StartUpdate();
        RunUntil(() => _events is [.., ResState.None]);
        // The old patch must not be taken as the end of the update: "late/c.w" does not have the
        // content that version 1.2 lists.
        Assert.Equal(("1.0", true), (LocalVersion, IsUpdateRequired));
        RunUpdate("1.2");
        Assert.Equal(("1.2", "later", false), (LocalVersion, File.ReadAllText(DownloadFolder + "/late/c.w"), IsUpdateRequired));
    }

    /// <summary>
    /// These download methods are private coroutines that CheckUpdater does not lead to in the
    /// other tests, so they are started by name. Renaming one breaks this test at run time, not at
    /// compile time.
    /// </summary>
    [Theory]
    [InlineData("UpdateNewRes", true)]
    [InlineData("UpdateNewRes", false)]
    [InlineData("UpdateNewResWithTask_old", true)]
    [InlineData("UpdateNewResWithTask_old", false)]
    public void AlternativeDownloadMethodsVerifyFiles(string download, bool isValid)
    {
        Preferences.Set("SilentState", 3);
        PublishVersion("1.1", [.. Enumerable.Range(0, 11).Select(i => ($"{i}.w", $"file {i}"))]);
        List<VersionAssetData> files = VersionListSerializer.Read(File.ReadAllText(_folder + "/list"), VersionListSerializer.AssetElementName, out _);
        // Flips one bit in the last of the eleven files, after its checksum was listed: "file 10"
        // becomes "gile 10". The ten files before it stay valid.
        _server.Files["10.w"][0] ^= (byte)(isValid ? 0 : 1);
        ResourcesUpdater updater = CreateUpdaterAndRecordEvents("1.1", startDownload: false);
        StartPrivateCoroutine(updater, "OnUpdateVersionRes");
        // The updater must have read the new list before a download method is started. The
        // recorder does not start a download itself, because startDownload is false.
        RunUntil(() => _events is [ResState.NeedUpdate]);
        StartPrivateCoroutine(updater, download, files);
        RunUntil(() => _events.Count > 1);
        Assert.Equal([ResState.NeedUpdate, isValid ? ResState.None : ErrorState.FileMD5InValid], _events);
        // One bad file is enough to keep the version at 1.0 and the number of files below 11.
        Assert.Equal((isValid ? "1.1" : "1.0", isValid), (LocalVersion, Directory.GetFiles(DownloadFolder, "*.w").Length == 11));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void CompressedDownloadsAreUnpacked(bool isPacked)
    {
        File.WriteAllText(_folder + "/plain", "new a");
        RecordData.CompressFileLZMA(_folder + "/plain", _folder + "/packed");
        // The listed checksum is that of the bytes as served, before unpacking. The bytes 1 and 2
        // therefore pass the checksum and fail only when they are unpacked.
        PublishVersionList("1.1", [CreateEntry("a.w", _server.Files["a.w"] = isPacked ? File.ReadAllBytes(_folder + "/packed") : [1, 2])], []);
        StartUpdateCheck().IsNeedDecompressLZMA = true;
        RunUntil(() => _events is [.., ResState.None]);
        // The update ends with ResState.None in both rows; the failed file adds an error before
        // it.
        Assert.Equal(isPacked ? [] : [ErrorState.WriteFileError], _events.OfType<ErrorState>());
        Assert.Equal((isPacked ? "new a" : "old a", false), (ReadInstalledFile("a.w"), InstalledFiles.HasCorruptedRequiredFile));
    }

    [Fact]
    public void PatchFilesCanBeDownloadedIndividually()
    {
        PublishPatch("late/c.w", "late");
        ResourcesUpdater updater = RunUpdate();
        // Stops the download of the archive, so that "late/c.w" can only arrive as a single file.
        updater.StopDownLoad();
        InvokePrivate(updater, "UpdateServerRVL");
        RunUntil(() => !updater.IsAlive);
        Assert.Equal("late", File.ReadAllText(DownloadFolder + "/late/c.w"));
        Assert.Contains("late/c.w", File.ReadAllText($"{DownloadFolder}/{RVL}"));
    }

    [Theory]
    [InlineData(NetworkType.Local, "fetch")]
    [InlineData(NetworkType.Cellular, "ask 300")]
    public void CellularDownloadRequiresConfirmation(NetworkType networkType, string expectedNotes)
    {
        // The Lua function is replaced by one that notes its arguments, so the recorded calls show
        // which way was taken: the callback, or the question with the size of 300.
        var host = new SceneObject("Application").Add<TestScriptHost>();
        host.CreateLua().DoString("CsharpBridge.ShowDownSilentTips = function(size) note('ask', size) end");
        PlatformServices.Device = new FakeDeviceInfo(networkType);
        ResourcesUpdater updater = CreateUpdater();
        updater.m_LateUpdateZipSize = 300;
        InvokePrivate(updater, "CheckNetWork", () => { host.GetLua()!.DoString("note 'fetch'"); });
        Assert.Equal(expectedNotes, host.TakeRecordedCalls());
    }

    [Fact]
    public void ResumingAppDoesNotRestartExtraction()
    {
        PublishPatch("late/c.w", "late");
        ResourcesUpdater updater = RunUpdate();
        int starts = 0;
        // Counts extractions. The pause and the return come right after the first one has begun,
        // and a second start would make the count 2.
        updater.OnUnZipStart += () => starts++;
        RunUntil(() => starts > 0);
        InvokePrivate(updater, "OnPauseChanged", true);
        InvokePrivate(updater, "OnPauseChanged", false);
        RunUntil(() => GameUtil.GetSilentState() == SilentState.UpLoaclRVLFinish);
        Assert.Equal((1, "1.1"), (starts, LocalVersion));
    }

    [Fact]
    public void ResumingAppDuringUpdateDoesNotContinueOlderPatch()
    {
        // Pretends that a patch was fetched earlier although there is no archive for it. If
        // returning to the game continued that patch, it would find nothing to extract.
        Preferences.Set("SilentState", (int)SilentState.DownLoadFinish);
        byte[] newFile = _server.Files["a.w"] = GameUtil.GetBytes("new a");
        PublishVersionList("1.1", [CreateEntry("a.w", newFile)], [new VersionZipData { ID = "patch_1.1.zip", Md5 = "", Size = 1, PackageIndex = 3 }]);
        // Keeps the update running while the app is paused and resumed.
        _server.StalledFile = "a.w";
        ResourcesUpdater updater = StartUpdateCheck();
        RunUntil(() => _events.Contains(ResState.NeedUpdate));
        InvokePrivate(updater, "OnPauseChanged", true);
        InvokePrivate(updater, "OnPauseChanged", false);
        Assert.Equal(SilentState.DownLoadFinish, GameUtil.GetSilentState()); // a patch without its archive would start again
    }

    [Fact]
    public void PausedPatchDownloadStartsOnlyAfterResume()
    {
        byte[] archive = PublishPatch("late/c.w", "late");
        ResourcesUpdater updater = RunUpdate();
        updater.StopDownLoad();
        updater.PauseLateUpdate();
        // Has no effect while the patch is paused, as the two false values below show. The same
        // call after ResumeLateUpdate starts the download.
        updater.StartLateUpdate();
        Assert.Equal((false, false), (updater.IsLateUpdating, updater.IsLateResUpdateFinish()));
        updater.ResumeLateUpdate();
        updater.StartLateUpdate();
        RunUntil(() => !updater.IsAlive);
        Assert.Equal(archive, File.ReadAllBytes(DownloadFolder + "/patch_1.1.zip"));
    }

    [Fact]
    public void PackageChangeReinstallsFiles()
    {
        Directory.Delete(DownloadFolder, recursive: true);
        // The second version is lower than the first, so the files must be installed again on any
        // change of version and not just on a higher one.
        foreach (string version in (string[])["2.0", "1.5"])
        {
            InstallPackage(version, ("a.w", version));
            ResourcesUpdater updater = CreateUpdater();
            updater.IsFileCompress = true;
            // Removing the updater when it reports the end is what lets the RunUntil below finish.
            updater.MoveResFinishedEvent += updater.RemoveUpdater;
            StartPrivateCoroutine(updater, "MovePackagedAssetsOld");
            RunUntil(() => !updater.IsAlive);
            Assert.Equal((version, version), (LocalVersion, File.ReadAllText(DownloadFolder + "/a.w")));
            Assert.EndsWith($"\"ResVersion\":\"{version}\",\"isSub\":false}}", File.ReadAllText(_folder + "/home/idata/IVD.json"));
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FilesAreExtractedFromMergedDownload(bool supportsRanges)
    {
        const int largeFileSize = 2 << 20;
        // One byte longer than the large file (2 << 20 = 2,097,152 bytes): that last byte is the
        // part that belongs to "f.w".
        byte[] block = new byte[largeFileSize + 1];
        new Random(1).NextBytes(block);
        (_server.SupportsRangeRequests, _server.Files["one"]) = (supportsRanges, block);
        _server.Files["mergerfileinfos.json"] = GameUtil.GetBytes($$"""
            { "one": [{ "FileName": "x/f.w", "EndPosition": {{largeFileSize}} }, { "FileName": "f.w", "StartPosition": {{largeFileSize}}, "EndPosition": {{largeFileSize + 1}} }] }
            """);
        // "x/f.w" matches its part of the block. "f.w" is listed with the checksum of two bytes
        // but gets one, and "nowhere.w" is not in the merged file, so neither may be reported as
        // stored.
        List<VersionAssetData> files = [CreateEntry("f.w", [1, 2]), CreateEntry("x/f.w", block[..largeFileSize]), CreateEntry("nowhere.w", [])];
        var splitter = new ResourcesUpdaterSplitter();
        splitter.SetResServerUrl(_server.Root);
        // Each call adds the stored entries and then the end flag, so the expected list of one
        // entry and one true also proves that the callback came once.
        Coroutine task = splitter.UpdateCallBack(files, (stored, isEnd) => _events.AddRange([.. stored, isEnd]), null);
        RunUntil(() => task.IsDone);
        Assert.Equal([files[1], true], _events);
        Assert.Equal(files[1].Md5, AtomicFile.ComputeMd5(DownloadFolder + "/x/f.w"));
        Assert.False(File.Exists(DownloadFolder + "/f.w"));
        Assert.Equal(supportsRanges ? 4 : 2, _server.Requests.Count(path => path == "one"));
    }

    /// <summary>
    /// Runs the game frame by frame until the condition holds. It is checked before the first
    /// frame, so a condition that is already met runs none. The test fails after 30 seconds of real
    /// time, or if the main loop ends; Yield gives the threads of the server a chance to run.
    /// </summary>
    internal static void RunUntil(Func<bool> condition)
    {
        for (var watch = Stopwatch.StartNew(); !condition(); Thread.Yield())
            Assert.True(MainLoop.RunFrame(1.0 / 60) && watch.Elapsed.TotalSeconds < 30, "The condition was not met in time.");
    }

    /// <summary>
    /// Tries to take the patch lock as another process would and releases it at once. A missing
    /// lock file also gives false, since FileMode.Open then throws a FileNotFoundException, which
    /// is an IOException.
    /// </summary>
    private bool CanOtherProcessApplyPatch()
    {
        try
        {
            new FileStream(_folder + "/home/patch.lock", FileMode.Open, FileAccess.ReadWrite, FileShare.None).Dispose();
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }

    /// <summary>
    /// Reads the copy that the game would use, downloaded or packaged. Tests that need to know
    /// where a file lies read it from DownloadFolder instead.
    /// </summary>
    private static string ReadInstalledFile(string file) => new TextAsset(VirtualFileSystem.Read(InstalledFiles.ResolvePath(file)!)!).Text;

    /// <summary>Calls a private method of the updater. These methods are private because scripts must not call them.</summary>
    private static object? InvokePrivate(ResourcesUpdater updater, string method, params object[] arguments) =>
        typeof(ResourcesUpdater).GetMethod(method, BindingFlags.NonPublic | BindingFlags.Instance)!.Invoke(updater, arguments);

    /// <summary>
    /// Calling the method just creates its enumerator; none of its code runs until the updater
    /// steps through it as a coroutine.
    /// </summary>
    private static void StartPrivateCoroutine(ResourcesUpdater updater, string task, params object[] arguments) =>
        updater.StartCoroutine((IEnumerator<Wait>)InvokePrivate(updater, task, arguments)!);

    /// <summary>
    /// The checksum is always that of the given bytes, so a test that wants a mismatch has to
    /// change the bytes afterwards or list others. The size of 1 is not the real one.
    /// </summary>
    private static VersionAssetData CreateEntry(string id, byte[] data) => new() { ID = id, Md5 = GameUtil.GetMd5(data), Size = 1, PackageIndex = 1 };

    private void InstallPackage(string version, params (string Id, string Text)[] files) => InstallRelease(null, version, files);

    /// <summary>
    /// Adds files without clearing the folder, so files of an earlier package stay on disk but are
    /// missing from the new list. A restart is needed before the game notices the change.
    /// </summary>
    private void InstallRelease(string? release, string version, params (string Id, string Text)[] files)
    {
        string root = _folder + "/data/assets/abfiles";
        foreach (var (id, text) in files)
            AtomicFile.Write($"{root}/{id}", GameUtil.GetBytes(text));
        VersionListSerializer.Write($"{root}/{RVL}", version, files.Select(file => CreateEntry(file.Id, GameUtil.GetBytes(file.Text))), [], release: release);
    }

    /// <summary>
    /// Puts the files on the server while the entries are being built. Files of earlier versions
    /// remain available there, but the new list no longer names them.
    /// </summary>
    private void PublishVersion(string version, params (string Id, string Text)[] files) =>
        PublishVersionList(version, [.. files.Select(file => CreateEntry(file.Id, _server.Files[file.Id] = GameUtil.GetBytes(file.Text)))], []);

    /// <summary>
    /// Goes through a file, so that "list" on disk and the list on the server are the same bytes.
    /// Tests read that copy to learn what was published last.
    /// </summary>
    private void PublishVersionList(string version, VersionAssetData[] files, VersionZipData[] zips)
    {
        VersionListSerializer.Write(_folder + "/list", version, files, zips);
        _server.Files[RVL] = File.ReadAllBytes(_folder + "/list");
    }

    /// <summary>Publishes version 1.1, which contains "late/c.w", and a patch that contains the given file.</summary>
    private byte[] PublishPatch(string name, string text)
    {
        var memory = new MemoryStream();
        // The archive writes its directory when it is disposed, so the bytes may be taken only
        // after this block.
        using (var zip = new ZipArchive(memory, ZipArchiveMode.Create))
        {
            string list = CreateEntry(name, GameUtil.GetBytes(text)).ToString();
            // The filling is stored uncompressed to keep the archive above 50,000 bytes. Otherwise
            // its size shifted by 10 bits would be 0, and a download would be too short to
            // interrupt midway.
            foreach (var (file, content) in new[] { (name, text), (SUBPACK_FILELIST, list), ("filling", new('x', 50_000)) })
            {
                using Stream stream = zip.CreateEntry(file, CompressionLevel.NoCompression).Open();
                stream.Write(GameUtil.GetBytes(content));
            }
        }
        byte[] archive = _server.Files["patch_1.1.zip"] = memory.ToArray();
        // The list and the single file on the server always hold "late", whatever was put into the
        // archive. Tests with another name or text rely on this difference.
        VersionAssetData late = CreateEntry("late/c.w", _server.Files["late/c.w"] = GameUtil.GetBytes("late"));
        late.PackageIndex = 2;
        PublishVersionList("1.1", [late],
            [new VersionZipData { ID = "patch_1.1.zip", Md5 = GameUtil.GetMd5(archive), Size = archive.Length >> 10, PackageIndex = 3 }]);
        return archive;
    }

    /// <summary>Simulates a restart of the program, including the replacement of outdated downloads with the packaged files.</summary>
    private void SimulateRestart()
    {
        // The old state must go before the new one is set up: the reset comes before the paths,
        // and the paths before FileManager.Init and the updater, which work with them.
        AssetBundleManager.Instance.Dispose();
        GlobalStateResetter.Reset();
        Application.SetPaths(_folder + "/home", _folder + "/data");
        FileManager.Init();
        ResourcesUpdater updater = CreateUpdater();
        // Subscribed before PrepareResource starts, so that the end of the preparation cannot be
        // missed and the wait below comes to an end.
        updater.MoveResFinishedEvent += updater.RemoveUpdater;
        updater.PrepareResource();
        RunUntil(() => !updater.IsAlive);
    }

    private static ResourcesUpdater CreateUpdater() => new SceneObject("Updater").Add<ResourcesUpdater>();

    /// <summary>
    /// Returns before the check has made progress; the caller has to run frames. Without
    /// startDownload the update stops at NeedUpdate until the test calls StartUpdate.
    /// </summary>
    private ResourcesUpdater StartUpdateCheck(string version = "1.1", bool startDownload = true)
    {
        ResourcesUpdater updater = CreateUpdaterAndRecordEvents(version, startDownload);
        updater.CheckUpdater();
        return updater;
    }

    private ResourcesUpdater CreateUpdaterAndRecordEvents(string version, bool startDownload)
    {
        _events.Clear();
        ResourcesUpdater updater = CreateUpdater();
        updater.SetResServerUrl(_server.Root);
        ResourcesManager.Instance.SetResServerUrl(null);
        updater.SetServerVersion(version);
        updater.UpdateErrorEvent += error => _events.Add(error);
        updater.CheckUpdateEvent += state =>
        {
            // Recorded before the download starts, so that events raised by StartUpdate itself
            // come later in the list.
            _events.Add(state);
            if (state == ResState.NeedUpdate && startDownload)
                updater.StartUpdate();
        };
        return updater;
    }

    /// <summary>
    /// Runs a whole update up to its last event. ResState.None does not mean that a patch is
    /// finished, as that may go on in the background. After an error the updater is removed, so
    /// that it does not get in the way of a second attempt.
    /// </summary>
    private ResourcesUpdater RunUpdate(string version = "1.1")
    {
        ResourcesUpdater updater = StartUpdateCheck(version);
        RunUntil(() => _events is [.., ErrorState or ResState.None]);
        if (_events.OfType<ErrorState>().Any())
            updater.RemoveUpdater();
        return updater;
    }
}
