/*
 * Feeds a running battle with commands as if they came from the network. On about 4% of calls,
 * TriggerRandomEvents picks one hero as sender and one kind of event, and the local functions
 * build its content. All commands go through SimulateReceivedCommand, which drops those for seats
 * without a player and hands the rest to the arena. AddContent adds nothing because these events
 * need no config rows of their own.
 */
using Netprotocol;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Simulates random network events: reconnects, buffs granted by the server and custom messages.</summary>
public sealed class CommandGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Orders";

    private static readonly FRAME_CUSTOM_TYPE[] CustomMessageTypes = [.. Enum.GetValues<FRAME_CUSTOM_TYPE>().Except([FRAME_CUSTOM_TYPE.HeroAIEnable])];

    public void AddContent(RandomBattleContent content, RandomSource random) { }

    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        if (!random.RollPercentChance(4))
            return;
        var sender = battle.Heroes[random.NextBelow(battle.Heroes.Count)];
        int seat = sender.GetSeat();
        // The first three values each select one kind of event, and the rest fall to the default
        // case, so plain custom messages are the most frequent.
        switch (random.NextBelow(6))
        {
            case 0:
                SimulateReceivedCommand(battle, seat, new ReconnectBeginFrame());
                // The end of the reconnect runs as a scheduled action, so the seat is checked
                // again at that time. If the player has left by then, nothing is sent.
                battle.Schedule(random.NextInRange(1, 40), () => SimulateReceivedCommand(battle, seat, new ReconnectEndFrame()));
                break;
            case 1:
                SimulateReceivedCommand(battle, seat, new SystemAddBuffFrame(),
                    new FrameSyncAddBuffNet
                    {
                        BuffList = { random.CreateArray(0, 2, CreateBuffInfo) },
                        UniBuffList = { random.CreateArray(0, 2, CreateBuffInfo) }
                    });
                break;
            case 2:
                // The text has a target part and an effect part split by a bar. For entity 7, buff
                // 3 and script 5 it reads "type:0:7|buff:3,pandora:5".
                string target = random.RollPercentChance(50) ? "type:1" : $"type:0:{sender.EntityIndex}";
                SendCustomMessage(FRAME_CUSTOM_TYPE.LuaAddFrame,
                    $"{target}|buff:{battle.Content.ChooseId<BuffConfig>(random)},pandora:{ScriptGenerator.ChooseId(random)}");
                break;
            default:
                SendCustomMessage(random.ChooseByStableHash(CustomMessageTypes, custom => custom.ToString()), $"{random.NextBelow(5)}:{random.NextBelow(9)}");
                break;
        }

        // LuaAddFrame goes out from a seat chosen by BattleLimits instead of the hero's seat. This
        // also covers the default case, which can draw LuaAddFrame too.
        void SendCustomMessage(FRAME_CUSTOM_TYPE type, string text) =>
            SimulateReceivedCommand(battle, type == FRAME_CUSTOM_TYPE.LuaAddFrame ? GetScriptCommandSenderSeat()
                : seat, new CustomMsgFrame { MsgType = type, Args = text });

        // Only players without robot info who are still in the battle are candidates.
        static int GetScriptCommandSenderSeat() =>
            BattleLimits.GetScriptCommandSenderSeat(ClientPlayer.BattleLevelInfo!.PlayerList.Where(player => player.BattleRobotInfo == null)
            .Select(player => player.Seat).Where(one => BattlePlayerManager.Instance.GetPlayerBySeat(one) != null));

        BattleBuffInfo CreateBuffInfo() => new()
        {
            AttachType = (int)random.Choose<ServerBuffAttachType>(),
            BuffId = battle.Content.ChooseId<BuffConfig>(random),
            Count = random.NextInRange(1, 3),
            BuffUid = random.NextInRange(1, 3)
        };
    }

    /// <summary>Replaces the buff list from the server with an empty one, so that units no longer receive these buffs when they spawn or are revived.</summary>
    public void StopRandomEvents(RandomBattleRun battle) => SimulateReceivedCommand(battle, 0, new SystemAddBuffFrame(), new FrameSyncAddBuffNet());

    private static void SimulateReceivedCommand<T>(RandomBattleRun battle, int seat, T command, Google.Protobuf.IMessage? content = null)
        where T : FrameSyncCmd, new()
    {
        if (BattlePlayerManager.Instance.GetPlayerBySeat(seat) == null)
            return; // the player has left the battle
        // The arena gets a new command filled only through SetValue, so it carries just the
        // message data and not other state of the passed command. Without any data, it stays as
        // constructed.
        var receivedCommand = new T();
        if ((content ?? command.GetInputData()) is { } sent)
            receivedCommand.SetValue(sent);
        battle.Arena.SendCommand(seat, receivedCommand);
    }
}
