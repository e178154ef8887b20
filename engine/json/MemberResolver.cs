using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;
using Newtonsoft.Json.Serialization;

namespace Engine;

/// <summary>Finds the members that take part, and gives them the rules of their <see cref="SavedAttribute"/>.</summary>
internal sealed class MemberResolver(bool fieldsOnly) : DefaultContractResolver
{
    private const BindingFlags DECLARED = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    protected override JsonContract CreateContract(Type objectType)
    {
        // Lists and dictionaries that are marked are written as objects with their marked members.
        var contract = IsSavedObject(objectType) ? CreateObjectContract(objectType) : base.CreateContract(objectType);
        if (IsSavedObject(objectType))
            contract.OnDeserializedCallbacks.Add((target, _) => NullGuard.Check(target, (JsonObjectContract)contract));
        if (typeof(IJsonCallbacks).IsAssignableFrom(objectType))
        {
            contract.OnSerializingCallbacks.Add((target, _) => ((IJsonCallbacks)target).BeforeWrite());
            contract.OnDeserializedCallbacks.Add((target, _) => ((IJsonCallbacks)target).AfterRead());
        }

        return contract;
    }

    protected override JsonArrayContract CreateArrayContract(Type objectType)
    {
        var contract = base.CreateArrayContract(objectType);
        if (objectType.IsGenericType && objectType.GetGenericTypeDefinition() == typeof(IReadOnlySet<>))
        {
            var set = typeof(HashSet<>).MakeGenericType(contract.CollectionItemType!);
            contract.OverrideCreator = items => Activator.CreateInstance(set, items)!;
            contract.HasParameterizedCreator = true;
        }

        return contract;
    }

    /// <summary>The library would compile a getter and a setter for each member, which costs a start more than it ever saves.</summary>
    protected override IValueProvider CreateMemberValueProvider(MemberInfo member) => new ReflectionValueProvider(member);

    protected override List<MemberInfo> GetSerializableMembers(Type objectType)
    {
        if (!fieldsOnly && !IsSavedObject(objectType))
            return base.GetSerializableMembers(objectType);

        return [.. Declared(objectType).Where(member => TakesPart(objectType, member))];
    }

    protected override IList<JsonProperty> CreateProperties(Type type, MemberSerialization memberSerialization)
    {
        var properties = base.CreateProperties(type, memberSerialization);
        foreach (var property in properties.ToArray())
        {
            if (property.AttributeProvider?.GetAttributes(typeof(SavedAttribute), true).FirstOrDefault()
                is not SavedAttribute { Formerly: { } earlier })
                continue;

            properties.Add(new JsonProperty
            {
                PropertyName = earlier,
                UnderlyingName = earlier,
                DeclaringType = property.DeclaringType,
                PropertyType = property.PropertyType,
                ValueProvider = property.ValueProvider,
                Converter = property.Converter,
                ObjectCreationHandling = property.ObjectCreationHandling,
                Writable = true,
            });
        }

        return properties;
    }

    protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization memberSerialization)
    {
        var property = base.CreateProperty(member, memberSerialization);
        if (member.DeclaringType!.Namespace == typeof(Vector2).Namespace)
            property.PropertyName = member.Name.ToLowerInvariant();

        // As any other member that can't be null does, a number keeps the value that it had.
        if (property.PropertyType is { IsValueType: true } type && Nullable.GetUnderlyingType(type) is null)
            property.NullValueHandling = NullValueHandling.Ignore;

        var saved = member.GetCustomAttribute<SavedAttribute>();
        if (saved is not null)
            Mark(property, member, saved);

        if (property.Converter is null && saved?.Reuse != true && ComparerKeeper.Suits(property.PropertyType!))
            property.Converter = ComparerKeeper.INSTANCE;

        return property;
    }

    private static void Mark(JsonProperty property, MemberInfo member, SavedAttribute saved)
    {
        property.PropertyName = saved.Name ?? member.Name;
        property.Readable = true;
        property.Writable = member is FieldInfo or PropertyInfo { CanWrite: true };
        var field = member as FieldInfo ?? BackingField(member);
        if (field is { IsInitOnly: true })
        {
            property.ValueProvider = new ReflectionValueProvider(field);
            property.Writable = true;
        }

        if (IsSavedObject(member.DeclaringType!))
            property.ValueProvider = new NullGuard(member, property.ValueProvider!);

        if (saved.Reuse)
        {
            property.ObjectCreationHandling = ObjectCreationHandling.Reuse;
            property.DefaultValueHandling = DefaultValueHandling.Ignore;
        }
        else if (saved.SkipDefault)
        {
            property.DefaultValueHandling = DefaultValueHandling.IgnoreAndPopulate;
        }

        if (!saved.AsText)
            return;

        if ((Nullable.GetUnderlyingType(property.PropertyType!) ?? property.PropertyType!).IsEnum)
            property.Converter = new StringEnumConverter();
        else
            property.ItemConverter = new StringEnumConverter();
    }

    private bool TakesPart(Type objectType, MemberInfo member)
    {
        if (fieldsOnly && member is not FieldInfo)
            return false;

        return member.IsDefined(typeof(SavedAttribute), inherit: false)
            || (!IsSavedObject(objectType) && member is FieldInfo { IsPublic: true });
    }

    private static bool IsSavedObject(Type type) => type.IsDefined(typeof(SavedObjectAttribute), inherit: true);

    /// <summary>The base's members first; in each class the fields, then the properties, as they are declared.</summary>
    private static IEnumerable<MemberInfo> Declared(Type? type) =>
        type is null ? [] : [.. Declared(type.BaseType), .. type.GetFields(DECLARED), .. type.GetProperties(DECLARED)];

    /// <summary>What a property without a setter is read into.</summary>
    private static FieldInfo? BackingField(MemberInfo member) =>
        member is PropertyInfo { CanWrite: false }
        && member.DeclaringType!.GetField($"<{member.Name}>k__BackingField", DECLARED) is { } field
        && field.IsDefined(typeof(CompilerGeneratedAttribute))
            ? field
            : null;

    /// <summary>A dictionary or set is replaced by one that compares in the same way.</summary>
    private sealed class ComparerKeeper : JsonConverter
    {
        public static readonly ComparerKeeper INSTANCE = new();

        private static readonly Type[] COMPARING =
        [
            typeof(IDictionary<,>), typeof(IReadOnlyDictionary<,>), typeof(ISet<>), typeof(IReadOnlySet<>),
        ];

        public override bool CanWrite => false;

        public static bool Suits(Type type) =>
            !IsSavedObject(type) && !type.IsDefined(typeof(JsonConverterAttribute), inherit: true)
            && type.GetInterfaces().Append(type).Any(i => i.IsGenericType && COMPARING.Contains(i.GetGenericTypeDefinition()));

        public override bool CanConvert(Type objectType) => Suits(objectType);

        public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
        {
            if (reader.TokenType == JsonToken.Null)
                return null;

            // Left to Deserialize, a skipped error would move the reader out of the object that is being read.
            var isDictionary = serializer.ContractResolver.ResolveContract(objectType) is not JsonArrayContract;
            if (reader.TokenType != (isDictionary ? JsonToken.StartObject : JsonToken.StartArray))
                throw new JsonSerializationException($"{reader.Path} holds no {(isDictionary ? "dictionary" : "set")}.");

            if (Empty(existingValue) is not { } successor)
                return serializer.Deserialize(reader, objectType);

            serializer.Populate(reader, successor);
            return successor;
        }

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotSupportedException();

        private static object? Empty(object? collection)
        {
            var comparer = collection?.GetType().GetProperty("Comparer");
            var constructor = comparer is null ? null : collection!.GetType().GetConstructor([comparer.PropertyType]);
            return constructor?.Invoke([comparer!.GetValue(collection)]);
        }
    }
}
