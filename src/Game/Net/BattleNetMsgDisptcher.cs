using System.Reflection;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Net;

/// <summary>Dispatches the messages that the game receives from the game server and the battle server.</summary>
public sealed class BattleNetMsgDisptcher : NetMsgDispatcher<BattleNetMsgDisptcher>;

/// <summary>Passes each received message to the handler that is registered for its message id.</summary>
public abstract class NetMsgDispatcher<T> : Singleton<T>, IDispose where T : class, new()
{
    private readonly Dictionary<int, ReflectionFunction> m_MsgHandlers = [];

    public void RegisterMessage(int id, ReflectionFunction rec)
    {
        if (!m_MsgHandlers.TryAdd(id, rec))
            GameLog.LogError("An ID already exists in the receive callback list:" + id);
    }

    public void UnRegisterMessage(int id) => m_MsgHandlers.Remove(id);

    /// <summary>Dispatches the message in an envelope. Returns the message id, or null if the envelope is invalid.</summary>
    public int? DispatchEnvelope(ReadOnlySpan<byte> envelope)
    {
        if (!EnvelopeCodec.TryRead(envelope, out int id, out var body))
        {
            GameLog.LogError($"Ignored a message of {envelope.Length} bytes that has no valid envelope");
            return null;
        }
        DispatchMessage(id, body);
        return id;
    }

    /// <summary>Calls the C# handler for a message, if there is one. Other messages may be handled by scripts.</summary>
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

    /// <summary>Called when the body of a message cannot be parsed. The error has already been logged.</summary>
    protected virtual void OnParseFailed(int msgId) { }
}

/// <summary>Marks a method as the handler for a message id. The method must take the message as its only parameter.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MessageAttribute(CSMsgId code, Type type) : Attribute
{
    public int Code => (int)code;
    public Type MsgType => type;
}

/// <summary>A message handler together with the message type that it expects.</summary>
public sealed class ReflectionFunction(Type type, Action<IMessage> action)
{
    public readonly Type type = type;
    public readonly Action<IMessage> action = action;

    private readonly MessageParser _parser = ((IMessage)Activator.CreateInstance(type)!).Descriptor.Parser;

    /// <summary>Returns the handlers for all methods of the object that have a <see cref="MessageAttribute"/>, with their message ids.</summary>
    public static IEnumerable<(int Code, ReflectionFunction Function)> CreateHandlers(object owner)
    {
        const BindingFlags declaredMethodFlags = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var bind = typeof(ReflectionFunction).GetMethod(nameof(Bind), BindingFlags.Static | BindingFlags.NonPublic)!;
        foreach (var method in owner.GetType().GetMethods(declaredMethodFlags))
            if (method.GetCustomAttribute<MessageAttribute>() is { } attribute)
                yield return (attribute.Code, (ReflectionFunction)bind.MakeGenericMethod(attribute.MsgType).Invoke(null, [owner, method])!);
    }

    /// <summary>Calls the handler and logs its exceptions. Returns false if the message body cannot be parsed.</summary>
    public bool Invoke(ReadOnlySpan<byte> body)
    {
        try
        {
            action(_parser.ParseFrom(body));
        }
        catch (InvalidProtocolBufferException e)
        {
            GameLog.LogError($"Ignored a {type.Name} message that cannot be parsed: {e.Message}");
            return false;
        }
        catch (Exception e)
        {
            Log.Exception(e, "Handling a " + type.Name);
        }
        return true;
    }

    // Binds the handler as a delegate. Calling it through reflection would allocate memory for each message.
    private static ReflectionFunction Bind<T>(object owner, MethodInfo method) where T : IMessage
    {
        var handler = method.CreateDelegate<Action<T>>(owner);
        return new ReflectionFunction(typeof(T), message => handler((T)message));
    }
}
