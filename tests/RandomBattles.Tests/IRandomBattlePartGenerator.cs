namespace Frameward.RandomBattles.Tests;

/// <summary>
/// Generates some of the content and events of a random battle. Instances are reused, so they must not keep state from one battle run to the next.
/// </summary>
public interface IRandomBattlePartGenerator
{
    /// <summary>The name of this generator's random number stream. Changing the name invalidates the saved digests.</summary>
    string RandomStreamName { get; }

    /// <summary>Adds config rows and files. The rows can reference rows that earlier generators have added.</summary>
    void AddContent(RandomBattleContent content, RandomSource random);

    /// <summary>Triggers random events, such as button presses. Called before each logic step of the fight.</summary>
    void TriggerRandomEvents(RandomBattleRun battle, RandomSource random) { }

    /// <summary>Ends all random activity, so that the heroes become idle.</summary>
    void StopRandomEvents(RandomBattleRun battle) { }
}
