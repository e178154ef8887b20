/*
 * Holds the SQL that builds the SQLite database, as an ordered list of steps. Database.Migrate
 * starts at the file's user_version and runs each remaining step in a transaction of its own,
 * together with the statement that raises the version, so a failed step leaves the version before
 * it. Later steps rely on earlier ones: the third rewrites columns the first created, with the
 * hash function that Database registers before it migrates. DatabaseCopy also builds an empty
 * database up to a file's version and compares the columns, so changing an old step would make
 * existing files of that version look damaged.
 */
namespace Amberlea.Server;

/// <summary>The tables. A change is a new step at the end; steps that have run somewhere stay as they are.</summary>
internal static class Schema
{
    public static IReadOnlyList<string> STEPS { get; } =
    [
        """
        CREATE TABLE players (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            created_on INTEGER NOT NULL,
            updated_on INTEGER NOT NULL,
            username TEXT,
            email TEXT,
            display_picture TEXT,
            maintenance INTEGER NOT NULL DEFAULT 0);
        CREATE TABLE games (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            player INTEGER NOT NULL UNIQUE REFERENCES players ON DELETE CASCADE,
            created_on INTEGER NOT NULL,
            updated_on INTEGER NOT NULL,
            maintenance INTEGER NOT NULL DEFAULT 0,
            reset INTEGER NOT NULL DEFAULT 0,
            gdpr_acceptance INTEGER NOT NULL DEFAULT 0,
            save_seq INTEGER NOT NULL DEFAULT 0,
            public TEXT,
            buckets TEXT);
        CREATE TABLE accounts (
            type INTEGER NOT NULL,
            id TEXT NOT NULL,
            player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
            PRIMARY KEY (type, id),
            UNIQUE (player, type)) WITHOUT ROWID;
        CREATE TABLE devices (
            id TEXT NOT NULL,
            player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
            PRIMARY KEY (id, player)) WITHOUT ROWID;
        CREATE TABLE sessions (
            token TEXT PRIMARY KEY,
            player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
            device TEXT NOT NULL,
            expires_on INTEGER NOT NULL,
            is_replaced INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;

        CREATE TABLE bookings (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
            kind TEXT NOT NULL,
            name TEXT,
            amount INTEGER NOT NULL,
            quantity INTEGER NOT NULL,
            last_transaction INTEGER NOT NULL,
            created_on INTEGER NOT NULL);
        CREATE INDEX bookings_player ON bookings (player);

        CREATE TABLE mails (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
            campaign TEXT,
            sender TEXT,
            data TEXT NOT NULL,
            created_on INTEGER NOT NULL,
            is_read INTEGER NOT NULL DEFAULT 0,
            UNIQUE (player, campaign));
        CREATE TABLE campaigns (name TEXT PRIMARY KEY, sender TEXT, data TEXT NOT NULL) WITHOUT ROWID;
        CREATE TABLE news (id INTEGER PRIMARY KEY, data TEXT NOT NULL);
        CREATE TABLE coupons (
            code TEXT PRIMARY KEY COLLATE NOCASE,
            data TEXT NOT NULL,
            expires_on INTEGER NOT NULL,
            uses_left INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE redemptions (
            coupon TEXT NOT NULL COLLATE NOCASE,
            player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
            PRIMARY KEY (coupon, player)) WITHOUT ROWID;
        CREATE TABLE settings (name TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID;

        CREATE TABLE counters (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL UNIQUE, value INTEGER NOT NULL, created_on INTEGER NOT NULL);
        CREATE TABLE subscribers (
            email TEXT NOT NULL COLLATE NOCASE,
            list INTEGER NOT NULL,
            language TEXT,
            player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
            PRIMARY KEY (email, list)) WITHOUT ROWID;
        CREATE TABLE reports (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            player INTEGER REFERENCES players ON DELETE CASCADE,
            data TEXT NOT NULL,
            created_on INTEGER NOT NULL);

        CREATE TABLE friend_codes (
            code TEXT PRIMARY KEY,
            player INTEGER NOT NULL UNIQUE REFERENCES players ON DELETE CASCADE,
            uses INTEGER NOT NULL,
            expires_on INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE friends (
            player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
            friend INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
            PRIMARY KEY (player, friend)) WITHOUT ROWID;

        CREATE TABLE makers (
            id TEXT PRIMARY KEY,
            email TEXT NOT NULL UNIQUE COLLATE NOCASE,
            password TEXT,
            failures INTEGER NOT NULL DEFAULT 0,
            blocked_until INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
        CREATE TABLE links (
            email TEXT PRIMARY KEY COLLATE NOCASE,
            token TEXT NOT NULL UNIQUE,
            sent_on INTEGER NOT NULL,
            is_confirmed INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
        CREATE TABLE grants (
            token TEXT PRIMARY KEY,
            kind TEXT NOT NULL,
            maker TEXT NOT NULL REFERENCES makers ON DELETE CASCADE,
            expires_on INTEGER NOT NULL) WITHOUT ROWID;
        """,
        """
        CREATE TABLE tickets (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
            text TEXT NOT NULL,
            fields TEXT NOT NULL,
            created_on INTEGER NOT NULL);
        CREATE INDEX tickets_player ON tickets (player);
        CREATE TABLE ticket_replies (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            ticket INTEGER NOT NULL REFERENCES tickets ON DELETE CASCADE,
            text TEXT NOT NULL,
            is_read INTEGER NOT NULL DEFAULT 0);
        """,
        """
        UPDATE devices SET id = hash(id);
        UPDATE sessions SET device = hash(device);
        ALTER TABLE links ADD COLUMN device TEXT;
        ALTER TABLE players ADD COLUMN wrong_coupons INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE players ADD COLUMN coupons_blocked_until INTEGER NOT NULL DEFAULT 0;
        """,
        """
        ALTER TABLE games ADD COLUMN checksum TEXT;
        ALTER TABLE counters ADD COLUMN player INTEGER REFERENCES players ON DELETE SET NULL;
        """,

        // Each look into a mailbox used up numbers, and the game can't read a mail with one above 2,147,483,647.
        """
        UPDATE mails SET id = moved.next FROM (
            SELECT id, row_number() OVER (ORDER BY id) + (SELECT coalesce(max(id), 0) FROM mails WHERE id <= 2000000000) AS next
            FROM mails WHERE id > 2000000000) AS moved
        WHERE mails.id = moved.id;
        UPDATE sqlite_sequence SET seq = (SELECT coalesce(max(id), 0) FROM mails) WHERE name = 'mails' AND seq > 2000000000;
        ALTER TABLE links ADD COLUMN mailbox TEXT;
        CREATE INDEX links_mailbox ON links (mailbox);
        CREATE INDEX sessions_player ON sessions (player);
        CREATE INDEX sessions_end ON sessions (expires_on);
        CREATE INDEX devices_player ON devices (player);
        """,
        "ALTER TABLE devices ADD COLUMN save_seq INTEGER NOT NULL DEFAULT 0;",

        // Nobody has noted how the players of older devices logged in, and none of them may be locked out.
        "ALTER TABLE devices ADD COLUMN has_guest_id INTEGER NOT NULL DEFAULT 1;",

        // Without it each new ID of a maker account reads all tokens.
        "CREATE INDEX grants_maker ON grants (maker);",
    ];
}
