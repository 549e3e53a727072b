using System.Security.Cryptography;
using System.Text;

namespace Frameward.RandomBattles.Tests;

/// <summary>A short hash of the course of a battle, with six characters for every hundred steps.</summary>
public sealed class Digest
{
    public const int StepsPerPart = 100;

    // Creating a snapshot takes longer than a step, so only every fifth step is hashed. A difference usually lasts for many steps, so it is still detected.
    private const int SnapshotInterval = 5;

    private readonly IncrementalHash _hash = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
    private readonly StringBuilder _parts = new();
    private int _steps;

    public void Add(BattleScene scene)
    {
        if (++_steps % SnapshotInterval == 0)
            _hash.AppendData(BattleTrace.AddHiddenState(scene.GetSnapshot((uint)_steps)));
        if (_steps % StepsPerPart == 0)
            FinishPart();
    }

    /// <summary>Adds text that is not part of any snapshot, such as the results of script calls.</summary>
    public void Add(string text) => _hash.AppendData(Encoding.UTF8.GetBytes(text));

    /// <summary>Returns the hashes of all parts, separated by spaces. Nothing can be added after this call.</summary>
    public string Finish()
    {
        FinishPart();
        _hash.Dispose();
        return _parts.ToString();
    }

    private void FinishPart() => _parts.Append(_parts.Length == 0 ? "" : " ").Append(Convert.ToHexStringLower(_hash.GetHashAndReset())[..6]);
}
