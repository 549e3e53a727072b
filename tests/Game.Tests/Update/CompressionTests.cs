/*
 * Checks zlib round trips and zip extraction against real temporary folders, which each zip test
 * deletes at its end. Archives are built with .NET's ZipFile, so only the extraction is under
 * test. The asynchronous extractor reports through the static MainLoop, which the test must drive
 * itself and resets before and after.
 */
using System.IO.Compression;

namespace Frameward.Game.Tests.Update;

public class CompressionTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(9999)]
    public void ZlibRoundTripsAndRejectsCorruptedData(int length)
    {
        byte[] plain = new byte[length], packed = Zlib.Compress(plain)!;
        Assert.Equal(plain, Zlib.Decompress(packed));
        // Stray bytes on both sides show that the offset and length are respected.
        Assert.Equal(plain, Zlib.Decompress([1, .. packed, 2], 1, packed.Length));
        // A zlib stream ends with its checksum, so flipping one bit there leaves the data intact
        // but the check wrong.
        byte[] wrongCheck = [.. packed[..^1], (byte)(packed[^1] ^ 1)];
        foreach (byte[] damaged in new[] { wrongCheck, packed[..^1], packed[..2], [] })
            Assert.Throws<InvalidDataException>(() => Zlib.Decompress(damaged));
        Assert.Null(Zlib.Decompress(null));
    }

    [Fact]
    public void ZipExtractionStaysInTargetFolder()
    {
        string temp = Directory.CreateTempSubdirectory("packed").FullName, file = temp + "/a.zip", folder = temp + "/out";
        void Pack(params string[] names)
        {
            // ZipFile.Open in Create mode throws if the file exists, and Pack runs four times.
            File.Delete(file);
            using ZipArchive archive = ZipFile.Open(file, ZipArchiveMode.Create);
            foreach (string name in names)
                archive.CreateEntry(name).Open().Dispose();
        }
        Pack("empty/", "some/file");
        // The second pass extracts over the existing files and must not fail.
        for (int i = 0; i < 2; i++)
            ZipExtractor.ExtractZipFile(file, folder);
        Assert.True(Directory.Exists(folder + "/empty") && File.Exists(folder + "/some/file"));
        // Joined to the target folder, all three names lead to temp/evil, so one check covers
        // them.
        foreach (string name in new[] { "../evil", "a/../../evil", temp + "/evil" })
        {
            Pack(name);
            Assert.Throws<IOException>(() => ZipExtractor.ExtractZipFile(file, folder));
            Assert.False(File.Exists(temp + "/evil"));
        }
        Directory.Delete(temp, recursive: true);
    }

    [Fact]
    public void ZipExtractionCanBeStoppedRightAfterStart()
    {
        MainLoop.Reset();
        string temp = Directory.CreateTempSubdirectory("packed").FullName, file = temp + "/a.zip";
        using (ZipArchive archive = ZipFile.Open(file, ZipArchiveMode.Create))
            archive.CreateEntry("file").Open().Dispose();
        bool? isExtracted = null;
        AsyncZipExtractor.Instance.StartAsyncUnzip(file, temp + "/out", _ => { }, result => isExtracted = result);
        AsyncZipExtractor.Instance.StopUnZip();
        // The result arrives only while frames run, so the wait pumps the loop.
        Assert.True(SpinWait.SpinUntil(() => MainLoop.RunFrame(0.1) && isExtracted != null, TimeSpan.FromSeconds(30)));
        Assert.Equal((false, true, false), (isExtracted, File.Exists(file), File.Exists(temp + "/out/file")));
        MainLoop.Reset();
        Directory.Delete(temp, recursive: true);
    }
}
