using System.Security.Cryptography;
using System.Text;

namespace Frameward.Trials.Tests;

/// <summary>What a battle led to, in a few letters for each hundred steps.</summary>
public sealed class Digest
{
    public const int StepsOfAPart = 100;

    // A look takes longer than a step, and what differs once differs for long.
    private const int StepsOfALook = 5;

    private readonly IncrementalHash _hash = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
    private readonly StringBuilder _text = new();
    private int _steps;

    public void Add(BattleScene scene)
    {
        if (++_steps % StepsOfALook == 0)
            _hash.AppendData(BattleTrace.Complete(scene.GetSnapshot((uint)_steps)));
        if (_steps % StepsOfAPart == 0)
            EndPart();
    }

    /// <summary>What the battle told somebody, and no snapshot holds.</summary>
    public void Add(string told) => _hash.AppendData(Encoding.UTF8.GetBytes(told));

    /// <summary>Its parts with spaces between them. Nothing can be added afterwards.</summary>
    public string Finish()
    {
        EndPart();
        _hash.Dispose();
        return _text.ToString();
    }

    private void EndPart() => _text.Append(_text.Length == 0 ? "" : " ").Append(Convert.ToHexStringLower(_hash.GetHashAndReset())[..6]);
}
