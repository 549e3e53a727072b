using System.Reflection;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Net;

/// <summary>The handlers of all links of a player's game.</summary>
public sealed class BattleNetMsgDisptcher : NetMsgDispatcher<BattleNetMsgDisptcher>;

/// <summary>Hands each message to the handler of its id, whichever link brought it.</summary>
public abstract class NetMsgDispatcher<T> : Singleton<T>, IDispose where T : class, new()
{
    private readonly Dictionary<int, ReflectionFunction> m_MsgHandlers = [];

    public void RegisterMessage(int id, ReflectionFunction rec)
    {
        if (!m_MsgHandlers.TryAdd(id, rec))
            GameLog.LogError("An ID already exists in the receive callback list:" + id);
    }

    public void UnRegisterMessage(int id) => m_MsgHandlers.Remove(id);

    /// <summary>Opens an envelope and dispatches what it holds. Answers its id, or null when it is none.</summary>
    public int? DispatchEnvelope(ReadOnlySpan<byte> envelope)
    {
        if (!Envelope.TryRead(envelope, out int id, out var body))
        {
            GameLog.LogError($"A message of {envelope.Length} bytes has no envelope and is dropped");
            return null;
        }
        DispatchMessage(id, body);
        return id;
    }

    /// <summary>An id without a handler is nothing unusual: scripts listen to the game link too.</summary>
    public void DispatchMessage(int msgId, ReadOnlySpan<byte> bytes)
    {
        if (m_MsgHandlers.TryGetValue(msgId, out var handler) && !handler.Invoke(bytes))
            OnParseFailed(msgId);
    }

    public void Dispose()
    {
        m_MsgHandlers.Clear();
        m_Instance = null;
    }

    /// <summary>The body of a message could not be read, which has been logged.</summary>
    protected virtual void OnParseFailed(int msgId) { }
}

/// <summary>Marks a method as the handler of a message id. It takes the message as its one argument.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MessageAttribute(CSMsgId code, Type type) : Attribute
{
    public int Code => (int)code;
    public Type MsgType => type;
}

/// <summary>A handler and the kind of message that it takes.</summary>
public sealed class ReflectionFunction(Type type, Action<IMessage> action)
{
    public readonly Type type = type;
    public readonly Action<IMessage> action = action;

    private readonly MessageParser _parser = ((IMessage)Activator.CreateInstance(type)!).Descriptor.Parser;

    /// <summary>The marked methods of an object, each with its id.</summary>
    public static IEnumerable<(int Code, ReflectionFunction Function)> FindHandlers(object owner)
    {
        const BindingFlags declaredMethods = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var bind = typeof(ReflectionFunction).GetMethod(nameof(Bind), BindingFlags.Static | BindingFlags.NonPublic)!;
        foreach (var method in owner.GetType().GetMethods(declaredMethods))
            if (method.GetCustomAttribute<MessageAttribute>() is { } attribute)
                yield return (attribute.Code, (ReflectionFunction)bind.MakeGenericMethod(attribute.MsgType).Invoke(null, [owner, method])!);
    }

    /// <summary>Decodes a body and handles it. What goes wrong costs only this message. False when it is damaged.</summary>
    public bool Invoke(ReadOnlySpan<byte> body)
    {
        try
        {
            action(_parser.ParseFrom(body));
        }
        catch (InvalidProtocolBufferException e)
        {
            GameLog.LogError($"A damaged {type.Name} is dropped: {e.Message}");
            return false;
        }
        catch (Exception e)
        {
            Log.Exception(e, "Handling a " + type.Name);
        }
        return true;
    }

    // A delegate, since a call by reflection would allocate for every frame of the battle.
    private static ReflectionFunction Bind<T>(object owner, MethodInfo method) where T : IMessage
    {
        var handler = method.CreateDelegate<Action<T>>(owner);
        return new ReflectionFunction(typeof(T), message => handler((T)message));
    }
}
