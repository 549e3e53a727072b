using System.Security.Cryptography;
using System.Text;

namespace Frameward.RandomBattles.Tests;

/// <summary>What a battle led to, in a few letters for each hundred steps.</summary>
public sealed class Digest
{
    public const int StepsPerPart = 100;

    // A look takes longer than a step, and what differs once differs for long.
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

    /// <summary>What the battle told somebody, and no snapshot holds.</summary>
    public void Add(string text) => _hash.AppendData(Encoding.UTF8.GetBytes(text));

    /// <summary>Its parts with spaces between them. Nothing can be added afterwards.</summary>
    public string Finish()
    {
        FinishPart();
        _hash.Dispose();
        return _parts.ToString();
    }

    private void FinishPart() => _parts.Append(_parts.Length == 0 ? "" : " ").Append(Convert.ToHexStringLower(_hash.GetHashAndReset())[..6]);
}
