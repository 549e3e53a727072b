using System.Security.Cryptography;
using System.Text;

namespace Frameward.RandomBattles.Tests;

/// <summary>Hashes the state of a battle, so that two runs can be compared. The result contains a six-digit hash for every hundred steps.</summary>
public sealed class BattleDigest
{
    public const int StepsPerHash = 100;

    // Not every step is hashed, because creating a snapshot is slow. Most differences last for many steps, so they are still detected.
    private const int StepsPerSnapshot = 5;

    private readonly IncrementalHash _hash = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
    private readonly StringBuilder _parts = new();
    private int _steps;

    public void Add(BattleScene scene)
    {
        if (++_steps % StepsPerSnapshot == 0)
            _hash.AppendData(BattleTrace.AppendRngStateAndIdCounters(scene.TakeSnapshot((uint)_steps)));
        if (_steps % StepsPerHash == 0)
            AppendHash();
    }

    /// <summary>Adds text that is not part of the snapshots, such as the results of script calls.</summary>
    public void Add(string text) => _hash.AppendData(Encoding.UTF8.GetBytes(text));

    /// <summary>Returns all hashes, separated by spaces. Do not add anything after this call.</summary>
    public string Finish()
    {
        AppendHash();
        _hash.Dispose();
        return _parts.ToString();
    }

    private void AppendHash() => _parts.Append(_parts.Length == 0 ? "" : " ").Append(Convert.ToHexStringLower(_hash.GetHashAndReset())[..6]);
}
