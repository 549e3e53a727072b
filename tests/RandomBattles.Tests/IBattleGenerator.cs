namespace Frameward.RandomBattles.Tests;

/// <summary>
/// Generates part of the content and events of random battles. Implementations must not keep any state between battles, because each battle is repeated and
/// must always produce the same result.
/// </summary>
public interface IBattleGenerator
{
    /// <summary>
    /// The name of the random number sequence that this generator uses. Changing the name changes the generated battles and invalidates the saved digests.
    /// </summary>
    string RandomSequenceName { get; }

    /// <summary>Adds config rows and files. Generators run in a fixed order, so rows can refer to those of earlier generators.</summary>
    void AddContent(RandomBattleContent content, RandomSource random);

    /// <summary>
    /// Triggers random events, such as button presses. Called before each logic step of the fight, but not during the checks that follow the fight.
    /// </summary>
    void TriggerRandomEvents(RandomBattleRun battle, RandomSource random) { }

    /// <summary>Ends all random activity, so that the heroes become idle.</summary>
    void StopRandomActivity(RandomBattleRun battle) { }
}
