namespace Frameward.RandomBattles.Tests;

/// <summary>Generates part of the content and events of random battles. Implementations must not keep state between runs.</summary>
public interface IRandomBattlePartGenerator
{
    /// <summary>The name of the random number sequence for this generator. Changing the name invalidates the saved digests.</summary>
    string RandomSequenceName { get; }

    /// <summary>Adds config rows and files. The rows can reference rows that earlier generators have added.</summary>
    void AddContent(RandomBattleContent content, RandomSource random);

    /// <summary>Triggers random events, such as button presses. Called before each logic step of the fight.</summary>
    void TriggerRandomEvents(RandomBattleRun battle, RandomSource random) { }

    /// <summary>Ends all random activity, so that the heroes become idle.</summary>
    void StopRandomEvents(RandomBattleRun battle) { }
}
