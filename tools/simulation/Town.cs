/*
 * Simulates the map for one player, one Visit at a time. A visit opens new sections, takes in
 * trips that have ended, rebuilds ruins and sends free bees first to stories, then to sites. A
 * trip holds its bees until a later visit finds its end passed; a finished story then moves its
 * campaign on, which decides the stories offered next. Costs, rewards and tokens go through the
 * player, whose tokens in turn decide which sections, ruins and sites are open.
 */
using Amberlea.Bees;
using Amberlea.Data;
using Amberlea.Expeditions;
using Amberlea.Items;
using Amberlea.Overworld;

namespace Amberlea.Simulation;

/// <summary>The map: quarters, stories, sites and ruins.</summary>
internal sealed class Town(Player player)
{
    /// <summary>She pays for one traveller's way home a day, if it costs no more than this.</summary>
    private const int TREAT = 25;

    private readonly HashSet<string> _openSections = [];
    /// <summary>
    /// Each running campaign with the index of its next story. FinishStory removes a campaign at
    /// the end of its list, so NextStories can index without a check.
    /// </summary>
    private readonly Dictionary<string, int> _campaigns = [];
    /// <summary>
    /// Trips counts those made at the current level and starts again at 0 with the next.
    /// </summary>
    private readonly Dictionary<string, (int Level, int Trips)> _sites = [];
    private readonly HashSet<string> _storiesDone = [];
    private readonly List<Trip> _trips = [];
    /// <summary>
    /// A day's number; -1 lets her have a treat on day 0.
    /// </summary>
    private int _lastTreat = -1;

    public int StoriesDone => _storiesDone.Count;
    public bool HasFinishedStory => StoriesDone == Design.Stories.Count;
    public int HousesLivedIn => Design.Buildings.Values.Count(IsRebuilt);

    private Design Design => player.Design;

    /// <summary>
    /// A building without a token counts as rebuilt, so it never appears among the ruins.
    /// </summary>
    public bool IsRebuilt(OverworldBuildingData building) => building.UpgradeTokenID is not { } token || player.Has(token);

    public bool IsRebuilt(string building) => IsRebuilt(Design.Buildings[building]);

    public void Begin(string campaign) => _campaigns[campaign] = 0;

    /// <summary>What the next stories and the ruins take.</summary>
    public IEnumerable<ItemAmount> OpenCosts() => NextStories().SelectMany(s => s.RequiredItems).Concat(Ruins().SelectMany(b => b.RebuildCost ?? new([])));

    /// <summary>
    /// Returns how many things she did. The order matters: returning bees bring rewards that can
    /// pay for ruins and are free to leave again, and SendToStories takes its bees out of the
    /// shared list before SendToSites sees it.
    /// </summary>
    public int Visit()
    {
        OpenSections();
        var acts = WelcomeTravellers() + Rebuild();
        var home = player.FreeBees(BeeJob.Explorer).ToList();
        acts += SendToStories(home) + SendToSites(home);
        return acts + HurryOne();
    }

    /// <summary>
    /// Rank 1 gives 50, rank 3 gives 70.
    /// </summary>
    private int PowerOf(WorkingBee bee) => 50 + (10 * (bee.Rank - 1));

    private bool IsFound(ID? token) => token is null || player.Has(token);

    private IEnumerable<StoryExpeditionData> NextStories() => _campaigns.Select(c => Design.Stories[Design.Campaigns[c.Key].ExpeditionList[c.Value]]);

    private IEnumerable<OverworldBuildingData> Ruins() => _openSections.SelectMany(s => Design.Sections[s].Buildings ?? [])
        .Select(b => Design.Buildings[b]).Where(b => !IsRebuilt(b) && !b.RebuildViaCamapign && IsFound(b.RequiredDiscoverTokenID));

    private void OpenSections()
    {
        // Add comes after the token check, so a locked section isn't marked, and it returns false
        // for one already open, so each opens once.
        foreach (var section in Design.Sections.Values.Where(s => player.Has(s.UpgradeToken) && _openSections.Add(s.ID)).ToList())
        {
            player.Journal.Note(player.Now, $"{Design.Text($"{section.UpgradeToken}_NAME")} opens");
            foreach (var campaign in section.Campaigns ?? [])
                Begin(campaign);
            foreach (var friend in section.ForestFriends ?? [])
                player.Neighbours.Meet(friend);
            foreach (var site in section.ExpeditionSites ?? [])
                _sites[site] = default;
        }

        // The second token also marks the letter as received, which keeps the gift from being
        // repeated.
        if (!player.Has("UPGRADE_CLEARFOG_004") || player.Has("UPGRADE_CLEARFOG_099"))
            return;

        player.Give("UPGRADE_CLEARFOG_099"); // the letter from Rick
        player.Give("ITEM_HC", 10);
    }

    private int WelcomeTravellers()
    {
        // Copied, because the loop removes trips from the list being searched.
        var back = _trips.Where(t => t.End <= player.Now).ToList();
        foreach (var trip in back)
        {
            _trips.Remove(trip);
            var power = trip.Bees.Sum(PowerOf);
            // A team that is too weak succeeds in proportion: 50 of 60 gives about 83 in 100. Its
            // bees are freed and credited either way, but a failed story leaves its campaign where
            // it was and can be tried again at full cost.
            var hasWorked = power >= trip.Power || player.Luck.NextDouble() <= (double)power / trip.Power;
            var kind = trip.Site is null ? Design.Stories[trip.ID].ExpeditionType : ExpeditionType.SITE;
            foreach (var bee in trip.Bees)
            {
                bee.BusyUntil = 0;
                player.Credit(bee, 1, "COMPLETE_EXPEDITION", $"COMPLETE_EXPEDITION_{kind}", $"COMPLETE_EXPEDITION_{trip.ID}");
                player.Credit(bee, trip.Seconds, "TRAVEL_TIME");
            }

            if (trip.Site is { } level)
                FinishSite(trip, level, power, hasWorked);
            else if (hasWorked)
                FinishStory(Design.Stories[trip.ID]);
        }

        return back.Count;
    }

    private void FinishSite(Trip trip, SiteExpeditionLevelData level, int power, bool hasWorked)
    {
        var (at, trips) = _sites[trip.ID];
        // Failed trips count too. If 3 are required, the third return moves the site to the next
        // level; with 0 required it stays, so the last level has to be of that kind.
        _sites[trip.ID] = level.ExpeditionsRequired > 0 && trips + 1 >= level.ExpeditionsRequired ? (at + 1, 0) : (at, trips + 1);
        if (!hasWorked)
            return;

        player.Give(level.RewardItems);
        // Power beyond the need buys the chance: 70 against 50 with a bonus of 40 gives one in
        // two. Without a surplus there is none.
        if (player.Luck.NextDouble() < (double)(power - trip.Power) / level.BeePowerBonus)
            player.Give(level.BonusItems);
    }

    private void FinishStory(StoryExpeditionData story)
    {
        _storiesDone.Add(story.ID);
        player.Journal.NoteStory(player.Now);
        var campaign = Design.Campaigns[Design.CampaignOf[story.ID]];
        // After the third of three stories the index is 3, so the campaign goes and its successors
        // begin at their first story.
        if (++_campaigns[campaign.ID] >= campaign.ExpeditionList.Count)
        {
            _campaigns.Remove(campaign.ID);
            foreach (var next in campaign.CampaignsOnComplete ?? [])
                Begin(next);
        }

        player.Give(story.RewardItems);
    }

    private int Rebuild()
    {
        var acts = 0;
        // The ruins are listed up front, since rebuilding changes what Ruins finds. HasAll still
        // runs one ruin at a time, after the payment for the one before.
        foreach (var ruin in Ruins().ToList().Where(r => player.HasAll(r.RebuildCost)))
        {
            player.Pay(ruin.RebuildCost);
            player.Give(ruin.UpgradeTokenID!);
            player.Give(ruin.RebuildReward);
            player.Journal.Note(player.Now, $"{Design.Text(ruin.Name)} rebuilt");
            acts++;
        }

        return acts;
    }

    private int SendToStories(List<WorkingBee> home)
    {
        var acts = 0;
        var timber = new ID("ITEM_023");
        foreach (var story in NextStories().OrderBy(s => s.ExpeditionTime).ToList())
        {
            // The first timber is for the notice board.
            if (home.Count == 0 || IsUnderWay(story.ID) || !player.HasAll(story.RequiredItems)
                || (player.Has("UPGRADE_CLEARFOG_002") && !IsRebuilt("BUILDING_NOTICEBOARD") && story.RequiredItems.Any(i => i.ItemID == timber)))
                continue;

            var team = new List<WorkingBee>();
            // TakeWhile looks at the team as it grows, strongest bee first. For a need of 120,
            // bees of 70, 60 and 50 give a team of the first two.
            foreach (var bee in home.OrderByDescending(PowerOf).TakeWhile(_ => team.Sum(PowerOf) < story.BeePower))
                team.Add(bee);
            if (team.Sum(PowerOf) < story.BeePower)
                continue;

            Send(new(story.ID, player.Now + story.ExpeditionTime, story.ExpeditionTime, story.BeePower, team, null), story.RequiredItems, home);
            acts++;
        }

        return acts;
    }

    /// <summary>Whoever is left fetches what is missing most.</summary>
    private int SendToSites(List<WorkingBee> home)
    {
        var acts = 0;
        foreach (var bee in home.ToList())
        {
            // Each bee goes alone, to a site nobody is travelling to, and accepts some risk: a
            // need of 60 asks for 48, so rank 1 may try.
            var open = _sites.Where(s => !IsUnderWay(s.Key) && IsFound(Design.Sites[s.Key].RequiredDiscoverTokenID))
                .Select(s => (ID: s.Key, Level: Design.Sites[s.Key].Levels[s.Value.Level], s.Value.Trips))
                .Where(s => player.HasAll(s.Level.RequiredItems) && PowerOf(bee) >= s.Level.BeePower * .8).ToList();
            if (open.Count == 0)
                continue;

            // Among equals the site with fewer trips at its level wins.
            var (id, level, _) = open.MaxBy(s => (Missing(s.ID), -s.Trips));
            Send(new(id, player.Now + level.ExpeditionTime, level.ExpeditionTime, level.BeePower, [bee], level), level.RequiredItems, home);
            acts++;
        }

        return acts;

        // Negative when she has more than she needs, so a site without an icon, at 0, comes before
        // one whose item is in surplus.
        int Missing(string site) => Design.Sites[site].LocationIcon is { } item ? player.Hive.Needed[item] - player.Things[item] : 0;
    }

    private bool IsUnderWay(string id) => _trips.Exists(t => t.ID == id);

    private void Send(Trip trip, ReadOnlyItemCollection cost, List<WorkingBee> home)
    {
        player.Pay(cost);
        _trips.Add(trip);
        player.Today.Trips++;
        foreach (var bee in trip.Bees)
        {
            // Only WelcomeTravellers sets this back, so a bee stays away until her trip has been
            // taken in, even if its end has passed.
            bee.BusyUntil = double.MaxValue;
            home.Remove(bee);
        }
    }

    private int HurryOne()
    {
        var today = (int)(player.Now / Player.DAY);
        if (_lastTreat == today)
            return 0;

        foreach (var trip in _trips)
        {
            var price = MonetizationManager.GetHurryHCCostForNormalCooldown(trip.End - player.Now);
            // At least 30 must be left after paying: a price of 20 needs 50.
            if (price is 0 or > TREAT || player.Things["ITEM_HC"] < 30 + price)
                continue;

            _lastTreat = today;
            player.Pay([new(CurrencyType.HC, price)]);
            // The trip is only made due. Its bees and rewards come with the next Visit, since this
            // one has already welcomed its travellers.
            trip.End = player.Now;
            return 1;
        }

        return 0;
    }

    /// <summary>
    /// A null site marks a story. Otherwise it is the level as it stood at departure, which sets
    /// the rewards on return.
    /// </summary>
    private sealed class Trip(string id, double end, int seconds, int power, IReadOnlyList<WorkingBee> bees, SiteExpeditionLevelData? site)
    {
        public string ID => id;
        public double End { get; set; } = end;
        public int Seconds => seconds;

        /// <summary>With so much it can't fail.</summary>
        public int Power => power;
        public IReadOnlyList<WorkingBee> Bees => bees;
        public SiteExpeditionLevelData? Site => site;
    }
}
