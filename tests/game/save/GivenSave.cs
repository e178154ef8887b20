using Amberlea.App;
using Amberlea.Save;
using Hubline;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Amberlea.Tests.Save;

/// <summary>Takes a game's save as a document, and starts the game with another one.</summary>
internal static class GivenSave
{
    private static readonly JsonSerializerSettings DATES_AS_TEXT = new() { DateParseHandling = DateParseHandling.None };

    public static JObject Parse(string save) => JsonConvert.DeserializeObject<JObject>(save, DATES_AS_TEXT)!;

    extension(HeadlessGame game)
    {
        public JObject Save => Parse(game.Get<MellixGameData>().ToJson());

        public HeadlessGame StartWith(JObject save)
        {
            var player = game.Get<MellixAccountProvider>().GetLocalUserData();
            game.Get<PlatformServer<MellixGameData, MellixPublicData>>().SaveUser(player.user, player.userGame!, $"{save}", _ => { });
            return game.Frames().Crash().Frames(5, seconds: 0.2);
        }
    }
}
