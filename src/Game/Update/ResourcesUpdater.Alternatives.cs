/*
 * Provides alternative coroutines for taking over packaged resources, checking for an update and
 * downloading the listed files. MovePackagedAssetsOld and OnUpdateVersionRes make sure that the
 * local version list is loaded, fetch the list to compare with through
 * DownloadVersionListWithFallback, and then run CompareWithRVL. UpdateNewRes and
 * UpdateNewResWithTask_old fetch a given list of files, one by one or in parallel slices, and
 * finish in OnDownloadsFinished. Results travel through fields of the class: m_ServerRVLDic stays
 * null if no list was loaded, and a false m_DownSucSign ends a download early.
 */
using Newtonsoft.Json;

namespace Frameward.Game.Update;

// Alternative implementations of startup, the update check and the download. They are currently unused.
public partial class ResourcesUpdater
{
    /// <summary>
    /// Below this number, one worker handles the whole list.
    /// </summary>
    private const int MinFilesForParallelDownload = 5;

    /// <summary>Whether packaged files are compressed. Only the unused <see cref="MovePackagedAssetsOld"/> reads this field.</summary>
    public bool IsFileCompress;

    /// <summary>An older implementation of <see cref="MovePackagedAssets"/>.</summary>
    internal IEnumerator<Wait> MovePackagedAssetsOld()
    {
        Log.Info("MovePackagedAssets:");
        if (m_LocalRVLDic == null)
        {
            Log.Info("m_LocalRVLDic is Null!!!!");
            yield return Wait.For(ParserLocalRVL());
        }
        // The root is the package here, so the "server" fields describe the packaged resources,
        // and the comparisons below are between the package and the local files.
        yield return Wait.For(DownloadVersionListWithFallback(m_StreamResRootPath, ErrorState.LocalRVLError,
            (error, _) => Log.Warn("MovePackagedAssets err: " + error)));
        if (m_ServerRVLDic == null)
        {
            MoveResFinished(false);
            yield break;
        }
        // Must run before the versions are compared, because it may clear m_LocalVersion and
        // m_LocalRVLDic. Without a local list there is nothing to discard, so the current package
        // is just recorded.
        if (m_LocalRVLDic != null)
            yield return Wait.For(CheckIsPackageReplaced(m_ServerVersion!, false));
        else
            TryWrite(() => WriteInstallVersionData(m_ServerVersion!, false));
        Log.Info($"MovePackagedAssets: persistentVer:{m_LocalVersion} streamVer:{m_ServerVersion}");
        if (CompareVersion(m_LocalVersion, m_ServerVersion))
        {
            MoveResFinished(false);
            yield break;
        }
        Log.Info("Check Move Res...");
        // Has to finish first, because the next line reads m_UpdateResList.
        yield return Wait.For(CompareWithRVL());
        SwitchToPackagedFiles([.. m_UpdateResList!]);
    }

    /// <summary>An older version of the update check, without support for the silent patch (<see cref="SilentState"/>).</summary>
    internal IEnumerator<Wait> OnUpdateVersionRes()
    {
        if (m_LocalRVLDic == null)
            yield return Wait.For(ParserLocalRVL());
        yield return Wait.For(DownloadVersionListWithFallback(m_ServerResRootPath, ErrorState.ServerRVLError, (error, address) =>
        {
            Log.Error($"{error} - URL:{address}");
            SendErrorCode(ErrorState.ServerRVLError);
        }));
        // Neither address gave a usable list. The error code has been sent by now, and the check
        // stops without calling EndUpdate or FinishUpdateCheck.
        if (m_ServerRVLDic == null)
            yield break;
        if (IsUpToDate())
        {
            EndUpdate();
            yield break;
        }
        yield return Wait.For(CompareWithRVL());
        FinishUpdateCheck();
    }

    /// <summary>Downloads the files one after another.</summary>
    internal IEnumerator<Wait> UpdateNewRes(List<VersionAssetData>? list)
    {
        (m_countWriteRVL, _hasFailedFiles, m_downloadCTS) = (0, false, new CancellationTokenSource());
        // A null list is treated as an empty one.
        yield return Wait.For(DownloadSequentially([.. list ?? []], markUnfinished: true));
        if (!m_DownSucSign)
            yield break;
        yield return Wait.EndOfFrame;
        OnDownloadsFinished();
    }

    /// <summary>Downloads the files in parallel. Each worker handles a fixed part of the list.</summary>
    internal IEnumerator<Wait> UpdateNewResWithTask_old(List<VersionAssetData>? list)
    {
        if (list is not { Count: > 0 })
        {
            EndUpdate();
            yield break;
        }
        CancellationToken token = PrepareDownloads();
        VersionAssetData[] files = [.. list];
        // Integer division leaves a remainder, which goes to the last worker. With 10 files and 4
        // workers the average is 2, and the inclusive ranges are 0–1, 2–3, 4–5 and 6–9. With 4
        // files the count is 1 and the range is 0–3.
        int count = files.Length < MinFilesForParallelDownload ? 1 : ParallelDownloadCount, average = files.Length / count;
        Log.Info($"UpdateNewResWithTask --listcount:{files.Length}--taskMaxNum:{ParallelDownloadCount}--nCnt:{count}--averageNum:{average}");
        yield return Wait.For(Task.WhenAll(Enumerable.Range(0, count).Select(i =>
            Task.Run(() => TaskDownloadRes(i * average, i == count - 1 ? files.Length - 1 : (i + 1) * average - 1, files, token)))));
        if (!m_DownSucSign)
            yield break;
        Log.Info($"UpdateNewResWithTask {m_countWriteRVL}");
        Log.Info(m_IsMovingRes ? $"UpdateNewResWithTask {true}" : "m_countWriteRVL EndUpdate");
        OnDownloadsFinished();
    }

    /// <summary>
    /// Both bounds are inclusive, and an end below the start means no work. All workers check
    /// m_DownSucSign before each file, so a failure in one also stops the others after their
    /// current file.
    /// </summary>
    private async Task TaskDownloadRes(int start, int end, VersionAssetData[] list, CancellationToken token)
    {
        for (int i = start; i <= end && m_DownSucSign; i++)
        {
            string url = GetAssetServerPath(list[i].ID);
            try
            {
                byte[] bytes = await ReadOrDownloadFile(url, list[i], token);
                if (CheckDataValid(list[i], bytes))
                    await SaveFile(list[i], bytes, token);
                else
                    FailDownload();
                // Several workers add to the sum, and an unguarded += could lose an update. The
                // size is added even if the data failed the check.
                lock (m_lockObject)
                    m_UpdatedSize += list[i].Size;
            }
            catch (Exception e) when (!token.IsCancellationRequested)
            {
                // Reached only if the token is not cancelled. After a cancellation the exception
                // leaves the method and ends this worker, without being recorded as a failed
                // download.
                Log.Error($"UpdateNewResWithTask error, path: {url}, msg: {e.Message}");
                FailDownload();
            }
        }
    }

    /// <summary>Downloads the version list <see cref="RVL_B"/> from the given URL. If this fails, reads the packaged list instead.</summary>
    private IEnumerator<Wait> DownloadVersionListWithFallback(string? root, ErrorState damagedError, Action<string, string> onFail)
    {
        // Cleared first, so that callers can recognise a failure by null and do not continue with
        // a list from an earlier call.
        m_ServerRVLDic = null;
        string error = "";
        // The packaged list is requested only if the first request reports an error. A list that
        // arrives but cannot be parsed sends damagedError and ends the loop without trying the
        // next address.
        foreach (string address in (string[])[$"{root}/{RVL_B}", PackagedVersionListPath])
        {
            using HttpRequest call = Http.Get(address).SetIdleTimeout(IdleTimeoutSeconds);
            yield return Wait.For(call);
            if ((error = call.Error) != "")
                continue;
            if (!TryParseServerVersionList(call.Text))
                SendErrorCode(damagedError);
            yield break;
        }
        // Reached only if both requests failed, so the error and the address are those of the
        // second one.
        onFail(error, PackagedVersionListPath);
    }

    private void SwitchToPackagedFiles(VersionAssetData[] files)
    {
        if (files.Length > 0)
        {
            m_IsMovingRes = true;
            CheckUpdateEvent?.Invoke(ResState.NeedMove);
            // With compressed files, StartUpdate takes over, and MoveResFinished is not called
            // from here.
            if (IsFileCompress)
            {
                StartUpdate();
                return;
            }
            // No files are copied in this case: the local folder is deleted, and the entries of
            // the package are entered in the local list, replacing those with the same ID.
            DeleteDir(m_LocalResRootPath);
            foreach (VersionAssetData entry in files)
                (m_LocalRVLDic ??= new())[entry.ID] = entry;
        }
        MoveResFinished(true);
    }

    /// <summary>Discards the local version list if it was created for a different package.</summary>
    private IEnumerator<Wait> CheckIsPackageReplaced(string resVersion, bool isSub)
    {
        // Without a record, or if it cannot be read, the package counts as unchanged and the local
        // list is kept.
        if (!File.Exists(InstallDataPath))
            yield break;
        using HttpRequest call = Http.Get("File://" + InstallDataPath);
        yield return Wait.For(call);
        if (call.Error != "")
        {
            Log.Error(call.Error);
            yield break;
        }
        // All three values must match. A record that cannot be parsed is null and therefore counts
        // as a different package.
        if (ParseInstallData(call.Text) is { } record && record.AppVersion == Application.Version && record.ResVersion == resVersion && record.isSub == isSub)
            yield break;
        Log.Info("Package is changed!!! need clear localRVL");
        // Records the current package, so that the next check finds a match and does not discard
        // the list again.
        TryWrite(() => WriteInstallVersionData(resVersion, isSub));
        (m_LocalRVLDic, m_LocalVersion, m_IsSubpackage) = (null, "", isSub);
    }

    /// <summary>
    /// The result is null for malformed JSON and also for empty text, from which the deserializer
    /// creates no object.
    /// </summary>
    private static InstallData? ParseInstallData(string text)
    {
        try
        {
            return JsonConvert.DeserializeObject<InstallData>(text);
        }
        catch (JsonException e)
        {
            Log.Error($"{INSTALLDATA}: {e.Message}");
            return null;
        }
    }
}
